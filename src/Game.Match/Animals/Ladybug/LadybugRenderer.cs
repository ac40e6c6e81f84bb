using System.Numerics;
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the ladybug, which flies with an open shell or stands firmly on the ground.</summary>
public sealed partial class LadybugRenderer : CharacterRenderer
{
    private const string FlightMode = "LadyBugFlightMode";
    private const string GroundMode = "LadyBugGroundMode";

    private static readonly AnimatorName FlyingParam = "Fly";
    private static readonly AnimatorName SpecialGround = "SpecialGround";
    private static readonly AnimatorName SpecialFly = "SpecialFlying";

    [Field] private PooledParticleSystem? _primalAura;
    [Field] private PooledParticleSystem? _activeLand;
    [Field] private PooledParticleSystem? _activeTakeOff;
    [Field] private PooledParticleSystem? _flightModeTrail;
    [Field] private float _activeAnimationTime = 0.12f;
    [Field] private float _flightHeight = 1.1f;

    private CharacterLift _lift = null!;
    private bool _isFlying;

    /// <summary>True if there is water below the ladybug. A flying one does not react to it.</summary>
    private bool _isOverWater;

    /// <summary>No depth in water while the ladybug flies.</summary>
    public override float WaterYOffset => _isFlying ? 0 : base.WaterYOffset;

    public override void ShowDizzyAnim()
    {
        SetMode(isFlying: false);
        base.ShowDizzyAnim();
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        // Clients that receive the ladybug later are told of its last take-off or landing, too.
        var isFlying = properties.Name == FlightMode;
        if (_isFlying == isFlying && (isFlying || properties.Name == GroundMode))
            return;

        if (properties.IsPrimal && _primalAura.Exists())
            _primalAura.Play(new Vector3(2 * properties.Radius, properties.Radius, 2 * properties.Radius));

        PlayState(isFlying ? SpecialFly : SpecialGround, SpecialLayerIndex);
        if (!isFlying && properties.Name != GroundMode)
            return;

        SetMode(isFlying);
        (isFlying ? _activeTakeOff : _activeLand).Begin();
    }

    /// <summary>Called when the ladybug was knocked out of the air.</summary>
    public override void EndSpecialAnim(SpecialProperties properties) => SetMode(isFlying: false);

    public override void SetIsOnWater(bool status)
    {
        _isOverWater = status;
        if (!_isFlying)
            base.SetIsOnWater(status);
    }

    /// <summary>Shows the present state to a client that sees the ladybug later, and after a revival.</summary>
    public override void UpdateSpecialProperties(SpecialProperties properties)
    {
        if (string.IsNullOrEmpty(properties.Name) || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        SetMode(properties.Name == FlightMode);
        if (!_isFlying)
            StartSpecialSync?.Invoke(EffectType.DamageUp, -1);
    }

    public override void OnDeath()
    {
        base.OnDeath();
        SetMode(isFlying: false);
    }

    public override void ResetState()
    {
        base.ResetState();
        SetMode(isFlying: false);
        _lift.Ground();
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _lift = new CharacterLift(this);
    }

    private void SetMode(bool isFlying)
    {
        SetBool(FlyingParam, isFlying);
        if (_isFlying == isFlying)
            return;

        _isFlying = isFlying;
        base.SetIsOnWater(!isFlying && _isOverWater);
        _lift.MoveTo(isFlying ? _flightHeight : 0, _activeAnimationTime, isFlying ? Ease.OutQuad : Ease.InQuad);
        if (isFlying)
            _flightModeTrail.Begin();
        else
            _flightModeTrail.End();
    }
}
