#pragma once

#include <cstdint>
#include <memory>
#include <type_traits>

// Whatever signals are bound to and others point at. It tells everyone who holds a Ref when
// it is gone. The id is never given twice in a process.
class Object {
public:
	Object();
	virtual ~Object();
	Object(const Object&) = delete;
	Object& operator=(const Object&) = delete;

	uint64_t object_id() const { return life_->id; }

	struct Life {
		uint64_t id = 0;
		bool alive = true;
	};
	const std::shared_ptr<Life>& life() const { return life_; }

protected:
	// Empties every Ref before the destructors run, so that nobody is called half gone.
	void expire() { life_->alive = false; }

private:
	std::shared_ptr<Life> life_;
};

// A handle that becomes empty when its object dies. Hold this, never a raw pointer, across
// ticks. "Gone" (it died) and "none" (never set) can be told apart.
template <class T>
class Ref {
public:
	Ref() = default;
	Ref(std::nullptr_t) {}
	Ref(T* object) : object_(object), life_(object ? object->life() : nullptr) {}
	Ref(T& object) : Ref(&object) {}
	template <class U>
		requires std::is_convertible_v<U*, T*>
	Ref(const Ref<U>& o) : object_(o.object_), life_(o.life_) {}

	T* get() const { return life_ && life_->alive ? object_ : nullptr; }
	T* operator->() const { return get(); }
	T& operator*() const { return *get(); }
	explicit operator bool() const { return get() != nullptr; }
	bool gone() const { return life_ && !life_->alive; }
	bool operator==(const Ref& o) const { return get() == o.get(); }
	bool operator==(const T* o) const { return get() == o; }

private:
	template <class U>
	friend class Ref;
	T* object_ = nullptr;
	std::shared_ptr<Object::Life> life_;
};
