using Engine.Particles;
using Game.Platform.Assets;

namespace Game.Match.Effects;

/// <summary>Finds the look of an effect, which content names after its kind: "StunEffect".</summary>
public static partial class EffectTypeExtensions
{
    [Dependency] private static partial ContentAssets ContentAssets { get; }

    private const string Ending = "Effect";

    public static ParticleSystem? LoadTemplate(this EffectType effect)
    {
        var name = effect.ToString();
        if (!name.EndsWith(Ending, StringComparison.Ordinal))
            name += Ending;

        return ContentAssets.LoadAsset<ParticleSystem>(name, cacheAsset: true);
    }
}
