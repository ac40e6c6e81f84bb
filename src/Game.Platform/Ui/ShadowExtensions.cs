/*
 * Copies a shadow's colour and distance onto another; text copying relies on it.
 */
using Engine.Ui;

namespace Game.Platform.Ui;

public static class ShadowExtensions
{
    public static void Copy(this Shadow lhs, Shadow rhs) =>
        (lhs.EffectColor, lhs.EffectDistance) = (rhs.EffectColor, rhs.EffectDistance);
}
