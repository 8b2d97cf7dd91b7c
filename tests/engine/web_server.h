/*
 * Listens on a loopback port and serves one connection after another on its own thread. The thread
 * gathers what it reads in asked until that holds <end> or the sender closes, then writes the
 * fixed text. Stop ends the thread before it closes any descriptor, since the thread uses them.
 */
#pragma once
// A web server on this machine.
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>
#include <thread>
#include <vector>

// Answers each connection with a fixed text, or never when that is empty.
class WebServer {
 public:
  explicit WebServer(std::string answer) : answer_(std::move(answer)) {
    setenv("no_proxy", "127.0.0.1", 1);
    socket_ = socket(AF_INET, SOCK_STREAM, 0);
    // The port stays 0, so the system picks a free one; getsockname then tells which.
    sockaddr_in at{};
    at.sin_family = AF_INET;
    at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof at;
    if (bind(socket_, reinterpret_cast<sockaddr*>(&at), size) || listen(socket_, 8)) abort();
    getsockname(socket_, reinterpret_cast<sockaddr*>(&at), &size);
    address = "http://127.0.0.1:" + std::to_string(ntohs(at.sin_port)) + "/";
    thread_ = std::thread([this] {
      for (int line; (line = accept(socket_, nullptr, nullptr)) >= 0;) {
        open_.push_back(line);
        if (answer_.empty()) continue;
        char data[4096];
        for (ssize_t n; asked.find("<end>") == asked.npos && (n = read(line, data, sizeof data)) > 0;)
          asked.append(data, size_t(n));
        if (write(line, answer_.data(), answer_.size()) < 0) break;
        shutdown(line, SHUT_WR);
      }
    });
  }
  ~WebServer() { Stop(); }
  void Stop() {
    if (!thread_.joinable()) return;
    // On Linux this makes the waiting accept fail, which ends the loop and lets join return.
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    for (int line : open_) close(line);
    close(socket_);
  }
  std::string address, asked;  // `asked` may be read after Stop

 private:
  int socket_;
  std::string answer_;
  std::vector<int> open_;
  std::thread thread_;
};
