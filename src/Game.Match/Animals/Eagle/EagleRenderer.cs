using Engine.Rendering;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the eagle: it takes off, is a shadow on the ground during its flight, and dives.</summary>
public sealed partial class EagleRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapons = 0.85f;

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _takeOff;
    [Field] private FlyDiveShadowAnimationController _shadow = null!;

    /// <summary>The parts of the body that cast a shadow. From take-off to landing, the eagle has only the one on the ground below it.</summary>
    private Renderer[] _casters = [];

    /// <summary>Raised by animation clips with the event "victory".</summary>
    public event Action? VictoryCallback;

    /// <summary>Raised by animation clips with the event "reactionVFX".</summary>
    public event Action? ReactionCallback;

    /// <summary>Starts only the shadow, because <see cref="FlyDiveRendererController"/> shows the steps at the right time.</summary>
    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        _shadow.Play(properties.TravelTime, properties.Duration);
        CastShadows(ShadowCasting.Off);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        StopShadow();
        if (properties is { IsLocalPlayer: true, Damage: 0 } && _camShake.Exists())
            _camShake.Play(Transform);
    }

    public void PlayFlyAnimation()
    {
        ForceFollowPlayerRotation = true;
        WeaponObj.SetActive(false);
        _takeOff.Begin();
        PlayState(SpecialParam, SpecialLayerIndex);
    }

    public void PlayDiveSpecialAnimation()
    {
        ForceFollowPlayerRotation = false;
        PlayState(EndSpecialParam, SpecialLayerIndex);
        Weapons.ShowWeaponObjectAnimated(SecondsToTakeWeapons);
    }

    /// <summary>Called when the flight was interrupted by an enemy.</summary>
    public void OnForceFinishSpecial()
    {
        ForceFollowPlayerRotation = false;
        PlayState(EmptyStateParam, SpecialLayerIndex);
        WeaponObj.SetActive(true);
    }

    public override void ResetState()
    {
        base.ResetState();
        OnForceFinishSpecial();
        StopShadow();
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Look.Release(_shadow.SceneObject);
        _casters = [.. Look.Body.Where(static part => part.Shadows == ShadowCasting.On)];
        _shadow.Stop();
    }

    protected override void HandleAnimationEvent(string animEvent)
    {
        base.HandleAnimationEvent(animEvent);
        (animEvent switch
        {
            "victory" => VictoryCallback,
            "reactionVFX" => ReactionCallback,
            _ => null,
        })?.Invoke();
    }

    private void StopShadow()
    {
        _shadow.Stop();
        CastShadows(ShadowCasting.On);
    }

    private void CastShadows(ShadowCasting shadows)
    {
        foreach (var part in _casters)
            part.Shadows = shadows;
    }
}
