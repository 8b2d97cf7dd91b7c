#include "engine/ui/list_view.h"

#include <algorithm>

#include "engine/assets/resources.h"

namespace engine {
REGISTER(ListView);

// ---- items

void ListView::OnFill(Owner owner, Filler fill) {
  filler_ = std::move(owner);
  fill_ = std::move(fill);
}

void ListView::UseCellsOf(const std::type_info& component) {
  const ClassEntry* entry = ClassEntry::Find(component);
  if (!entry) throw Missing("REGISTER(" + ShortName(component) + ")");
  const float room = horizontal ? 300 : object().Size().x - padding.left - padding.right;
  const int across = horizontal ? 1 : std::max(columns, 1);
  cell = App::State<Resources>().For(
      *entry, std::max((room - spacing.x * float(across - 1)) / float(across), 100.0f));
}

void ListView::SetItems(int count, bool keep_end) {
  if (made_from_ != cell.root) {  // cells of another kind
    FreeAll();
    for (Object* o : idle_) o->DestroyNow();
    idle_.clear();
    made_from_ = cell.root;
  }
  Change(keep_end, 0, [&] {
    count_ = std::max(count, 0);
    sizes_.clear();
  });
  Refill();
}
void ListView::Insert(int index, int count, bool keep_end) {
  if (count <= 0) return;
  index = std::clamp(index, 0, count_);
  Change(keep_end, index < LineAt(glide_.at - PadBefore()) ? count : 0, [&] {
    count_ += count;
    if (across_ == 1 && size_t(index) <= sizes_.size())
      sizes_.insert(sizes_.begin() + index, size_t(count), Along(cell.root ? cell.root->Size() : Vec2{}));
    if (endless) FreeAll();
    for (auto& c : cells_)
      if (c.index >= index) {
        c.index += count;
        c.place += count;
        c.stale = true;
      }
  });
  Changed();
}
void ListView::Remove(int index, int count, bool keep_end) {
  if (index < 0 || index >= count_ || count <= 0) return;
  count = std::min(count, count_ - index);
  int64_t first = LineAt(glide_.at - PadBefore());
  Change(keep_end, index < first ? -std::min<int64_t>(count, first - index) : 0, [&] {
    count_ -= count;
    if (across_ == 1) sizes_.erase(sizes_.begin() + index, sizes_.begin() + index + count);
    if (endless) FreeAll();
    std::erase_if(cells_, [&](Cell& c) {
      if (c.index < index) return false;
      c.stale = true;
      if (c.index >= index + count) {
        c.index -= count;
        c.place -= count;
        return false;
      }
      idle_.push_back(c.object);
      return true;
    });
  });
  Changed();
}
void ListView::FreeAll() {
  for (auto& c : cells_) idle_.push_back(c.object);
  cells_.clear();
}
void ListView::Refill() {
  for (auto& c : cells_) c.stale = true;
  Changed();
}
void ListView::Refill(int index) {
  for (auto& c : cells_)
    if (c.index == index) c.stale = true;
  Changed();
}
void ListView::SetItemSize(int index, float size) {
  if (index < 0 || index >= count_ || ItemSize(index) == size) return;
  Change(false, 0, [&] { sizes_[size_t(index / across_)] = size; });
  Changed();
}
float ListView::ItemSize(int index) const {
  size_t line = index < 0 ? sizes_.size() : size_t(index / across_);
  return line < sizes_.size() ? sizes_[line] : 0;
}
Object* ListView::CellOf(int index) const {
  for (auto& c : cells_)
    if (c.index == index) return c.object;
  return nullptr;
}

// ---- where the lines are

double ListView::Start(int64_t line) const {
  int64_t lines = Lines();
  if (!endless || lines == 0) return starts_[size_t(std::clamp<int64_t>(line, 0, lines))];
  int64_t round = line / lines - (line % lines < 0);
  return double(round) * starts_.back() + starts_[size_t(line - round * lines)];
}
int64_t ListView::LineAt(double offset) const {
  int64_t lines = Lines(), before = 0;
  if (lines == 0) return 0;
  if (endless && starts_.back() > 0) {
    double rounds = std::floor(offset / starts_.back());
    before = int64_t(rounds) * lines;
    offset -= rounds * starts_.back();
  }
  auto next = std::upper_bound(starts_.begin(), starts_.end(), offset);
  return before + std::clamp<int64_t>(next - starts_.begin() - 1, 0, lines - 1);
}
void ListView::Measure() {
  starts_.resize(sizes_.size() + 1);
  for (size_t i = 0; i < sizes_.size(); ++i) starts_[i + 1] = starts_[i] + sizes_[i] + Gap();
  length_ = PadBefore() + starts_.back() - (sizes_.empty() ? 0 : Gap()) + PadAfter();
  glide_.most = std::max(0.0, length_ - View());
  glide_.endless = endless && starts_.back() > 0;
}

// Changes the items so that the first visible one, or the end of all, stays where it is.
template <class F>
void ListView::Change(bool keep_end, int64_t added_before, F change) {
  int64_t first = LineAt(glide_.at - PadBefore());
  double start = Start(first), end = starts_.back();
  change();
  Vec2 size = cell ? cell.root->Size() : Vec2{};
  across_ = std::max(1, columns);
  if (columns == 0 && Aside(size + spacing) > 0) {
    float room =
        Aside(object().Size()) - (horizontal ? padding.top + padding.bottom : padding.left + padding.right);
    across_ = std::max(1, int((room + Aside(spacing) + 0.01f) / Aside(size + spacing)));
  }
  sizes_.resize(size_t((count_ + across_ - 1) / across_), Along(size));
  Measure();
  if (keep_end)
    glide_.Shift(starts_.back() - end);
  else if (first < Lines() || endless)
    glide_.Shift(Start(first + (across_ == 1 ? added_before : 0)) - start);
  if (!glide_.endless && !glide_.Held()) glide_.Shift(std::clamp(glide_.at, 0.0, glide_.most) - glide_.at);
}

// ---- cells

void ListView::Changed() {
  dirty_ = true;
  if (ready_ && On()) Refresh();
}
void ListView::Refresh() {
  if (refreshing_) return;  // asked while a cell is filled: the loop below goes round again
  refreshing_ = true;
  for (int round = 0; dirty_ && round < 10; ++round) {
    dirty_ = false;
    Gather();
    for (size_t i = 0; i < cells_.size(); ++i)
      if (cells_[i].stale) Fill(cells_[i]);
  }
  for (auto& c : cells_) Put(c);
  for (Object* o : idle_) o->SetActive(false);
  if (bar) bar->Set(Place(), View() / std::max(1.0f, float(glide_.most) + View()));
  refreshing_ = false;
}

// Finds out what is visible; cells stay with their items, free ones serve the new.
void ListView::Gather() {
  before_.swap(cells_);
  cells_.clear();
  double from = glide_.at - PadBefore(), to = from + View();
  int64_t line = count_ > 0 && cell ? LineAt(from) : 0, last = line;
  if (count_ > 0 && cell && View() > 0) {
    constexpr int64_t kMost = 1000;  // should all be of no size
    while (last < line + kMost && (glide_.endless || last < Lines()) && Start(last) < to) ++last;
  }
  int64_t first_place = line * across_, end_place = last * across_;
  if (!glide_.endless) end_place = std::min<int64_t>(end_place, count_);
  // An endless grid whose last row is not full leaves those places empty.
  int64_t round = glide_.endless ? Lines() * across_ : std::max(count_, 1);
  for (auto& c : before_)
    if (c.place < first_place || c.place >= end_place) idle_.push_back(std::exchange(c.object, nullptr));
  size_t old = 0;
  for (int64_t place = first_place; place < end_place; ++place) {
    int index = int((place % round + round) % round);
    if (index >= count_) continue;
    while (old < before_.size() && (!before_[old].object || before_[old].place < place)) {
      if (before_[old].object) idle_.push_back(before_[old].object);
      ++old;
    }
    if (old < before_.size() && before_[old].place == place) {
      Cell& c = before_[old++];
      cells_.push_back({index, c.object, place, c.stale || c.index != index});
    } else {
      cells_.push_back({index, nullptr, place, true});
    }
  }
  for (; old < before_.size(); ++old)
    if (before_[old].object) idle_.push_back(before_[old].object);
  Guard("making a cell", [&] {
    for (auto& c : cells_)
      if (!c.object) c.object = &Take();
  });
  std::erase_if(cells_, [](auto& c) { return !c.object; });
}
Object& ListView::Take() {
  if (!idle_.empty()) {
    Object& o = *idle_.back();
    idle_.pop_back();
    return o;
  }
  Object& o = cell.New(&object());
  o.transient = true;
  return o;
}
void ListView::Fill(Cell& c) {
  c.stale = false;
  Put(c);  // cells may read where they are
  c.object->SetActive(true);
  Object& o = *c.object;
  int index = c.index;  // filling may move the cells
  if (filler_ && fill_) Guard("filling a cell", [&] { fill_(o, index); });
}
void ListView::Put(const Cell& c) {
  Object& o = *c.object;
  int64_t line = c.place / across_ - (c.place % across_ < 0), column = c.place - line * across_;
  Rect room = object().LocalRect();
  float size = ItemSize(c.index);
  if (Along(o.Size()) != size) SetLength(o, horizontal, size);
  float along = float(PadBefore() + Start(line) - glide_.at) + size / 2;
  // The block of columns stands in the middle of what the padding leaves.
  float step = Aside(o.Size()) + Aside(spacing);
  float across = (float(column) - float(across_ - 1) / 2) * step;
  Vec2 mid = horizontal
                 ? Vec2{room.Min().x + along, room.mid.y + (padding.bottom - padding.top) / 2 - across}
                 : Vec2{room.mid.x + (padding.left - padding.right) / 2 + across, room.Max().y - along};
  if (shrink != 0) {
    float away = std::abs(along - View() / 2) / (View() / 2);
    o.SetLocalScale(1 - shrink * std::min(away, 1.0f));
  }
  o.SetLocalPosition(mid + (o.anchoring().pivot - Vec2{0.5f, 0.5f}) * o.Size());
}

// ---- movement

double ListView::Middle(double wanted) const {
  double middle = wanted - PadBefore() + View() / 2;
  int64_t line = LineAt(middle);
  auto mid = [&](int64_t l) { return Start(l) + (Start(l + 1) - Gap() - Start(l)) / 2; };
  for (int64_t near : {line - 1, line + 1})
    if ((glide_.endless || (near >= 0 && near < Lines())) &&
        std::abs(mid(near) - middle) < std::abs(mid(line) - middle))
      line = near;
  return mid(line) + PadBefore() - View() / 2;
}
void ListView::ScrollTo(int index, float fraction, float seconds, float pivot) {
  if (count_ == 0) return;
  int64_t line = std::clamp(index, 0, count_ - 1) / across_;
  const double room =
      View() - PadBefore() - PadAfter();  // the first item at its start shows the padding, too
  double to = Start(line) + double(sizes_[size_t(line)]) * pivot - room * fraction;
  if (glide_.endless)
    to += std::round((glide_.at - to) / starts_.back()) * starts_.back();
  else
    to = std::clamp(to, 0.0, glide_.most);
  glide_.Release();
  glide_.GoTo(to, seconds);
  Changed();
}
float ListView::Place() const {
  float share = glide_.most > 0 ? std::clamp(float(glide_.at / glide_.most), 0.0f, 1.0f) : 0;
  return horizontal ? share : 1 - share;
}
void ListView::SetPlace(float place) {
  place = std::clamp(place, 0.0f, 1.0f);
  glide_.GoTo(glide_.most * (horizontal ? place : 1 - place), 0);
  Changed();
}

void ListView::OnDragStart(const Pointer&) {
  glide_.Grab();
  grabbed_at_ = glide_.at;
}
void ListView::OnDrag(const Pointer& p) {
  Vec2 moved = object().World().Inverse().Turn(p.step);
  glide_.Drag(horizontal ? -moved.x : moved.y, View(), *this);
  Changed();
}
void ListView::OnDragEnd(const Pointer&) {
  glide_.Release();
  if (!snaps || count_ == 0) return;
  // Where it would come to rest; a push alone carries it by one view at most.
  double rest = glide_.at;
  if (inertia && deceleration < 1) rest -= glide_.speed / std::log(1 - std::max(deceleration, 0.01f));
  double to = Middle(
      std::clamp(rest, std::min(glide_.at, grabbed_at_ - View()), std::max(glide_.at, grabbed_at_ + View())));
  if (!glide_.endless) to = std::clamp(to, 0.0, glide_.most);
  glide_.GoTo(to, 0.3f);
}

void ListView::OnWheel(Vec2 notches) {
  float forwards = horizontal && notches.x != 0 ? notches.x : -notches.y;
  if (!snaps) return glide_.Turn(forwards);
  if (count_ == 0 || glide_.Going()) return;
  int64_t line = LineAt(glide_.at - PadBefore() + View() / 2);
  double to = Middle(glide_.at + std::copysign(Start(line + 1) - Start(line), forwards));
  glide_.GoTo(glide_.endless ? to : std::clamp(to, 0.0, glide_.most), 0.2f);
}
void ListView::OnCreate() { object().clips = true; }
void ListView::OnStart() {
  ready_ = true;
  Resize();
  Refresh();
  Ready.Raise();
}
void ListView::OnDisable() {
  glide_.Release();
  glide_.Stop();
}
void ListView::Resize() {
  size_ = object().Size();
  Change(false, 0, [] {});
  dirty_ = true;
}
void ListView::Update() {
  if (size_ != object().Size()) Resize();
  if (glide_.Step(Now().real_step, *this)) dirty_ = true;
  Refresh();
  if (std::exchange(told_, glide_.at) != glide_.at) Moved.Raise();
}

}  // namespace engine
