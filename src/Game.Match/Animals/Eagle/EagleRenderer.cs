using Engine.Rendering;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the eagle: it takes off, flies as a shadow on the ground, and dives.</summary>
public sealed partial class EagleRenderer : CharacterRenderer
{
    private const float SecondsToRise = 0.4f;
    private const float SecondsToTakeWeapons = 0.85f;

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _takeOff;

    private Renderer[]? _body;
    private Tween _rise;
    private bool _isAway;

    /// <summary>Raised by animation clips with the event "victory".</summary>
    public event Action? VictoryCallback;

    /// <summary>Raised by animation clips with the event "reactionVFX".</summary>
    public event Action? ReactionCallback;

    /// <summary>Empty, because <see cref="FlyDiveRendererController"/> shows the steps at the right time.</summary>
    public override void ShowSpecialAnim(SpecialProperties properties)
    {
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties is { IsLocalPlayer: true, Damage: 0 } && _camShake.Exists())
            _camShake.Play(Transform);
    }

    public void PlayFlyAnimation()
    {
        ForceFollowPlayerRotation = true;
        WeaponObj.SetActive(false);
        _takeOff.Begin();
        PlayState(SpecialParam, SpecialLayerIndex);
        _rise = Tween.After(SecondsToRise, () => ShowShadowOnly(true)).For(Transform);
    }

    public void PlayDiveSpecialAnimation()
    {
        Appear();
        PlayState(EndSpecialParam, SpecialLayerIndex);
        Weapons.ShowWeaponObjectAnimated(SecondsToTakeWeapons);
    }

    /// <summary>Called when the flight was interrupted by an enemy.</summary>
    public void OnForceFinishSpecial()
    {
        Appear();
        PlayState(EmptyStateParam, SpecialLayerIndex);
        WeaponObj.SetActive(true);
    }

    public override void PlayCharVictory()
    {
        if (_isAway)
            OnForceFinishSpecial();

        base.PlayCharVictory();
    }

    public override void ResetState()
    {
        base.ResetState();
        OnForceFinishSpecial();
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

    private void Appear()
    {
        _rise.Kill();
        ShowShadowOnly(false);
        ForceFollowPlayerRotation = false;
    }

    private void ShowShadowOnly(bool isAway)
    {
        if (_isAway == isAway)
            return;

        _isAway = isAway;
        _body ??= Array.FindAll(CharacterModel.GetComponentsInChildren<Renderer>(includeInactive: true), static renderer => renderer.Shadows == ShadowCasting.On);
        foreach (var renderer in _body)
        {
            if (renderer.Exists())
                renderer.Shadows = isAway ? ShadowCasting.ShadowsOnly : ShadowCasting.On;
        }
    }
}
