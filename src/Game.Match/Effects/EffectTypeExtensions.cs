/*
 * Turns an effect type into an asset name and loads the particle system of that name through the
 * asset cache. The names come from a table that is filled once, so repeated lookups build no
 * strings.
 */
using Engine.Particles;
using Game.Platform.Assets;

namespace Game.Match.Effects;

/// <summary>Finds the template of an effect type. Content names it after the type, such as "StunEffect".</summary>
public static partial class EffectTypeExtensions
{
    [Dependency] private static partial ContentAssets ContentAssets { get; }

    private const string Ending = "Effect";

    /// <summary>
    /// Covers all 256 byte values, so the byte cast in GetTemplateName cannot index outside it.
    /// </summary>
    private static readonly string[] Names = [.. Enumerable.Range(0, byte.MaxValue + 1).Select(static kind => NameOf((EffectType)kind))];

    public static string GetTemplateName(this EffectType effect) => Names[(byte)effect];

    public static ParticleSystem? LoadTemplate(this EffectType effect) => ContentAssets.LoadAsset<ParticleSystem>(effect.GetTemplateName(), cacheAsset: true);

    private static string NameOf(EffectType effect)
    {
        var name = effect.ToString();
        return name.EndsWith(Ending, StringComparison.Ordinal) ? name : name + Ending;
    }
}
