#pragma once

#include "engine/geometry/texture.h"
#include "engine/ui/boxes.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_field.h"

// What a player sees of a bug report: the picture that goes with it, a line to write in, and what is sent. A phone
// that isn't linked is told how it would work.
class ReportCard : public CanvasLayer {
public:
	ReportCard(bool linked, TextureRef picture);

	Signal<> cancelled, submitted;
	std::string text() const { return field_ ? field_->text() : ""; }
	bool may_send() const { return send_ && send_->enabled(); }
	void say(const std::string& status);
	void stop_sending() { send_->set_enabled(false); }

private:
	TextField* field_ = nullptr;
	Label* status_ = nullptr;
	Button* send_ = nullptr;

	void add_form(Column& column, TextureRef picture);
};
