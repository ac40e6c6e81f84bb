using Engine.Ui;

namespace Game.Platform.Ui;

public static class UIExtensions
{
    /// <summary>Sets the opacity of a graphic, from 0 to 1.</summary>
    public static void SetAlpha(this Graphic g, float alpha) => g.Color = g.Color with { A = Math.Clamp(alpha, 0, 1) };
}
