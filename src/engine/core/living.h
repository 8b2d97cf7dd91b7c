#pragma once
// Lifetimes: the base class `Living`, weak references to it (`Ref`, `LifeRef`), the `Owner` that cancels
// callbacks, and the owning pointer `Own`.
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

std::string ShortName(const std::type_info& type);  // "Enemy"

// Thrown when a null reference, a destroyed object or an absent asset is used.
struct Missing : std::runtime_error {
  explicit Missing(const std::string& what) : std::runtime_error("missing: " + what) {}
};

// Node of an intrusive circular list. Unlinks itself when destroyed.
struct Link {
  Link* prev = this;
  Link* next = this;
  Link() = default;
  Link(const Link&) = delete;
  Link& operator=(const Link&) = delete;
  ~Link() { Leave(); }
  bool Alone() const { return next == this; }
  void Leave() {
    prev->next = next;
    next->prev = prev;
    prev = next = this;
  }
  void Join(Link& list) {  // appends this node to the list
    Leave();
    prev = list.prev;
    next = &list;
    prev->next = list.prev = this;
  }
};

// Is called back when a lifetime ends. Most code needs none: it checks its `Owner` when a call is due.
struct EndObserver : Link {
  virtual void OwnerEnded() = 0;

 protected:
  ~EndObserver() = default;
};

class Living;

// Control block shared by a `Living` and its weak references. The count is not atomic: there is one thread.
struct LifeRecord {
  explicit LifeRecord(Living* s) : self(s) {}
  Living* self;       // null once the object has ended
  uint32_t life = 1;  // counts the lives of a pooled object
  uint32_t holders = 0;
  Link observers;
};
class RecordPointer {
 public:
  RecordPointer() = default;
  explicit RecordPointer(LifeRecord* r) : record_(r) { ++r->holders; }
  RecordPointer(const RecordPointer& o) : record_(o.record_) {
    if (record_) ++record_->holders;
  }
  RecordPointer(RecordPointer&& o) noexcept : record_(std::exchange(o.record_, nullptr)) {}
  RecordPointer& operator=(RecordPointer o) noexcept {
    std::swap(record_, o.record_);
    return *this;
  }
  ~RecordPointer() {
    if (record_ && --record_->holders == 0) delete record_;
  }
  LifeRecord* operator->() const { return record_; }
  explicit operator bool() const { return record_; }
  bool operator==(const RecordPointer&) const = default;

 private:
  LifeRecord* record_ = nullptr;
};

// Base class of everything that can be weakly referenced or own a callback, task or tween.
class Living {
 public:
  Living() : record_(new LifeRecord(this)) {}
  Living(const Living&) : Living() {}  // a copy has a lifetime of its own
  Living& operator=(const Living&) { return *this; }
  virtual ~Living() { End(); }

  // Nulls all references to this object and cancels its callbacks and tasks. Call it before deleting (`Own`
  // does), because ~Living runs only after the derived members are gone.
  void End();
  // Ends one life of a pooled object: `LifeRef`s and owners from LifeOf() expire, `Ref`s stay valid.
  void EndLife();

  const RecordPointer& Record() const { return record_; }

 private:
  void NotifyEndObservers();
  RecordPointer record_;
};

// The lifetime that a callback is bound to. False once that has ended, and when default-constructed; the
// callback is then skipped.
class Owner {
 public:
  Owner() = default;
  Owner(const Living& whole) : record_(whole.Record()) {}
  Owner(const Living* whole) {
    if (whole) *this = Owner(*whole);
  }
  static Owner LifeOf(const Living& one) {
    Owner o(one);
    o.life_ = o.record_->life;
    return o;
  }
  explicit operator bool() const {
    return record_ && record_->self && (life_ == 0 || life_ == record_->life);
  }
  bool Is(const Living& l) const { return record_ == l.Record(); }
  std::string Name() const;  // the class name, for the log
  bool operator==(const Owner&) const = default;
  Owner InThisLife() const {  // the same object, limited to its current life
    Owner o(*this);
    if (record_ && !life_) o.life_ = record_->life;
    return o;
  }
  void AddObserver(EndObserver& m) const {
    if (record_) m.Join(record_->observers);
  }

 private:
  RecordPointer record_;
  uint32_t life_ = 0;  // 0: the whole existence
};

// An owner that expires with the object's current life: for what a pooled enemy or projectile starts.
inline Owner LifeOf(const Living& one) { return Owner::LifeOf(one); }

// Casts to Living, also from an interface that does not derive from it.
template <class T>
const Living& LivingBehind(T& t) {
  if constexpr (std::is_convertible_v<T*, const Living*>)
    return t;
  else
    return dynamic_cast<const Living&>(t);
}

// Weak reference to a Living. Becomes null when the object ends; dereferencing null throws `Missing`. T may
// be incomplete.
template <class T, bool OneLife = false>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* p) : pointer_(p) {
    if (p) owner_ = OneLife ? LifeOf(LivingBehind(*p)) : Owner(LivingBehind(*p));
  }
  Ref(T& r) : Ref(&r) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U, OneLife>& o) : Ref(o.Get()) {}

  T* Get() const { return owner_ ? pointer_ : nullptr; }  // may return null
  explicit operator bool() const { return bool(owner_); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!owner_) throw Missing(ShortName(typeid(T)));
    return *pointer_;
  }
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

 private:
  T* pointer_ = nullptr;
  Owner owner_;
};
// Weak reference that also becomes null when a pooled object is recycled.
template <class T>
using LifeRef = Ref<T, true>;

// `Own` is the unique_ptr for a Living. It ends the object at once and frees it at the end of the step, so
// that an object may destroy itself from inside its own code.
void EndAndDeleteLater(Living* dead);
struct EndsFirst {
  void operator()(Living* l) const { EndAndDeleteLater(l); }
};
template <class T>
using Own = std::unique_ptr<T, EndsFirst>;
template <class T, class... A>
Own<T> MakeOwn(A&&... a) {
  return Own<T>(new T(std::forward<A>(a)...));
}

}  // namespace engine
