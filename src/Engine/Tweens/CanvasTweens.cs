using System.Numerics;
using Engine.Ui;

namespace Engine;

/// <summary>Tweens for elements of a canvas.</summary>
public static class CanvasTweens
{
    private static readonly TweenProperty<RectTransform> AnchoredPosition = new(
        static rectangle => new Vector4(rectangle.AnchoredPosition, 0, 0),
        static (rectangle, value) => rectangle.AnchoredPosition = value.AsVector2());

    private static readonly TweenProperty<Graphic> GraphicColor = new(
        static graphic => Tween.FromColor(graphic.Color),
        static (graphic, value) => graphic.Color = Tween.ToColor(value));

    private static readonly TweenProperty<Graphic> GraphicAlpha = new(
        static graphic => new Vector4(graphic.Color.A),
        static (graphic, value) => graphic.Color = graphic.Color with { A = value.X });

    private static readonly TweenProperty<CanvasGroup> GroupAlpha = new(
        static group => new Vector4(group.Alpha),
        static (group, value) => group.Alpha = value.X);

    private static readonly TweenProperty<Image> FillAmount = new(
        static image => new Vector4(image.FillAmount),
        static (image, value) => image.FillAmount = value.X);

    public static Tween TweenAnchoredMove(this RectTransform rectangle, Vector2 to, float duration) =>
        Tween.To(rectangle, AnchoredPosition, new Vector4(to, 0, 0), duration);

    public static Tween TweenColor(this Graphic graphic, Color to, float duration) =>
        Tween.To(graphic, GraphicColor, Tween.FromColor(to), duration);

    /// <summary>Changes only the opacity, so that other tweens may change the colour.</summary>
    public static Tween TweenFade(this Graphic graphic, float to, float duration) =>
        Tween.To(graphic, GraphicAlpha, new Vector4(to), duration);

    public static Tween TweenFade(this CanvasGroup group, float to, float duration) =>
        Tween.To(group, GroupAlpha, new Vector4(to), duration);

    public static Tween TweenFill(this Image image, float to, float duration) =>
        Tween.To(image, FillAmount, new Vector4(to), duration);

    public static Tween PunchAnchoredPosition(this RectTransform rectangle, Vector2 strength, float duration, int vibrations = 10, float elasticity = 1) =>
        Tween.Punch(rectangle, AnchoredPosition, new Vector4(strength, 0, 0), duration, vibrations, elasticity);
}
