using Game.Match.Cameras;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Where the flamingo dances is the dance floor.</summary>
public sealed partial class FlamingoRenderer : PosingRenderer
{
    /// <summary>It has the legs to wade.</summary>
    private const float WadingDepth = 0.25f;

    [Field] private CameraShakeData? _camShake;

    public override float WaterYOffset => WadingDepth;

    protected override string Pose => QuickImmunityController.Special;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        base.ShowSpecialAnim(properties);
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }
}
