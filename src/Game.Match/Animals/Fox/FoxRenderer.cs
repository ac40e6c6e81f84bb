using System.Numerics;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the fox: it ducks during a dash and leaves a coloured trail.</summary>
public partial class FoxRenderer : CharacterRenderer
{
    private const float SecondsToRise = 0.3f;

    private static readonly Vector3 Ducked = new(1, 0.6f, 1);

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _dash;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        base.ShowSpecialAnim(properties);
        _dash.Begin();
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);

        // Items scale the animal's own object.
        Tween.Sequence()
            .Append(CharacterModel.TweenScale(Ducked, properties.Duration))
            .Append(CharacterModel.TweenScale(1, SecondsToRise))
            .For(CharacterModel);
    }
}
