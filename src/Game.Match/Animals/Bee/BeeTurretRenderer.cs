using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows the bee's turret: it looks around until an enemy comes into range, and then points at where it will shoot.</summary>
public sealed partial class BeeTurretRenderer : MinionRenderer
{
    private const float IdleTurn = 40;
    private const float AimTurn = 9;
    private const float SecondsOfLanding = 1;

    private static readonly AnimatorName AimingTurret = "Aiming";
    private static readonly AnimatorName ShootTurret = "Shoot";

    /// <summary>The colours of the range by the turret's side: its rim, and the part that shows the remaining time.</summary>
    private static readonly (Color Rim, Color Time) Own = (new(1, 1, 1, 0.35f), new(1, 0.82f, 0.3f, 0.12f));
    private static readonly (Color Rim, Color Time) Ally = (new(0.42f, 0.88f, 1, 0.4f), new(0.42f, 0.88f, 1, 0.1f));
    private static readonly (Color Rim, Color Time) Enemy = (new(1, 0.35f, 0.29f, 0.55f), new(1, 0.35f, 0.29f, 0.1f));

    /// <summary>Shows the range of the turret.</summary>
    [Field] private GroundHint _range = null!;

    [Field] private BeeTurretParameters _parameters = null!;

    [Field] private PooledParticleSystem? _landing;
    [Field] private PooledParticleSystem? _collapse;

    /// <summary>Glow while the turret and its bee heal each other.</summary>
    [Field] private PooledParticleSystem? _instinct;

    private HoneycombTurretSpawnController? _bee;
    private float _yaw;
    private bool _isDeployed;
    private (Color Rim, Color Time) _colors = Enemy;

    /// <summary>Turns the turret itself, because it never walks.</summary>
    public override void UpdateLoop()
    {
        if (!_bee.Exists())
            FindBee();

        ShowAge();
        var isAiming = _bee.Exists() && _bee.IsAiming;
        var delta = Runtime.Current.Time.Delta;
        SetBool(AimingTurret, isAiming);
        if (isAiming)
        {
            var wanted = Engine.Rotation.YawOf(_bee!.Aim - Transform.Position);
            _yaw += (MathF.IEEERemainder(wanted - _yaw, 360)) * (1 - MathF.Exp(-AimTurn * delta));
        }
        else
        {
            _yaw += IdleTurn * delta;
        }

        CharacterModel.Rotation = Engine.Rotation.Yaw(_yaw);
    }

    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        base.StartEffect(effect, durationInSeconds, objects);
        if (effect is EffectType.BeeTurretProjectileShoot or EffectType.BeeHoneyBombShoot)
            SetTrigger(ShootTurret);
    }

    public override void SetPlayerColors(PlayerSide side)
    {
        base.SetPlayerColors(side);
        _colors = side.IsHolderChild ? Own : side.IsSameTeam ? Ally : Enemy;
        _range.ShowCircle(Transform.Position, _parameters.TurretRange);
    }

    public override void ResetState()
    {
        base.ResetState();
        (_isDeployed, _bee) = (false, null);
        _instinct.End();
    }

    public override void OnDeath()
    {
        base.OnDeath();
        _range.Hide();
        _instinct.End();
        _collapse.Begin();
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Look.Release(_range.SceneObject);
    }

    private void FindBee()
    {
        if (GetComponentInParent<PlayerController>() is not { ParentNetId: not 0 and var owner })
            return;

        _bee = GameNetworkHelper.GetObjectFromNetIdValue<HoneycombTurretSpawnController>(owner);
        if (_bee.Exists() && PrimalInstinct.IsAwake(_bee.SceneObject))
            _instinct.Begin();
    }

    /// <summary>Shows the remaining lifetime of the turret, unless this client does not know the bee.</summary>
    private void ShowAge()
    {
        var left = _bee.Exists() ? _bee.SecondsLeft : _parameters.TurretLifeTime;
        if (!_isDeployed && left > _parameters.TurretLifeTime - SecondsOfLanding)
            _landing.Begin();

        _isDeployed = true;
        if (!IsDead)
            _range.Paint(_colors.Rim, _bee.Exists() ? Math.Clamp(left / _parameters.TurretLifeTime, 0, 1) : 0, _colors.Time, segments: 1);
    }
}
