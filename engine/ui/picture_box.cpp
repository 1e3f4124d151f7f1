#include "engine/ui/picture_box.h"

ColorBox::ColorBox(const Color& color, std::string name) : Control(std::move(name)), color_(color) {
	set_touch_manner(TouchManner::TAKES);
}

void ColorBox::set_color(const Color& to) {
	if (to == color_) return;
	color_ = to;
	redraw();
}

void PictureBox::set_texture(TextureRef to) {
	if (to == texture_) return;
	texture_ = std::move(to);
	redraw();
}

void PictureBox::set_focus(const Vec2& focus) {
	focus_ = focus;
	redraw();
}

void PictureBox::set_material(MaterialRef material) {
	material_ = std::move(material);
	redraw();
}

Rect PictureBox::covering_part(const Vec2& picture, const Vec2& room, const Vec2& focus) {
	Vec2 shown = room / std::max(room.x / picture.x, room.y / picture.y);
	return {glm::clamp(picture * focus - shown * 0.5, Vec2(0, 0), glm::max(picture - shown, Vec2(0, 0))), shown};
}

void PictureBox::draw(Canvas& canvas) {
	if (!texture_ || size().x <= 0 || size().y <= 0) return;
	canvas.set_material(material_);
	Vec2 picture = texture_->size();
	if (manner_ == COVERS) return canvas.picture(texture_, own_rect(), covering_part(picture, size(), focus_));
	Vec2 shown = picture * std::min(size().x / picture.x, size().y / picture.y);
	canvas.picture(texture_, {(size() - shown) * 0.5, shown});
}
