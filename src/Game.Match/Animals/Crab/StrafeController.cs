/*
 * Gives a speed bonus while the angle between the player's facing and aim lies within two limits.
 * The aim callbacks only record state; FixedUpdateLoop evaluates it on the server and acts when
 * the result changes. It then adjusts the MovementController and tells clients by RPC to start or
 * stop the passive effect.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Makes the player faster while they aim sideways.</summary>
public sealed partial class StrafeController : GameNetworkBehaviour, IGameFixedUpdateObserver, IAimWeapon
{
    private const string PassiveName = "StrafeSpeed";

    /// <summary>Minimum angle in degrees between looking and aiming.</summary>
    [Field] private float _minAngle = 30;

    [Field] private float _maxAngle = 150;

    /// <summary>Additional speed in world units per second.</summary>
    [Field] private float _additionalSpeed = 2;

    private MovementController _movement = null!;
    /// <summary>
    /// Has a meaning only while _isAiming is true, since the callbacks that end aiming leave the
    /// old direction here.
    /// </summary>
    private Vector2 _aimDirection;
    private bool _isAiming;
    private bool _isFaster;

    private bool IsAimingSideways
    {
        get
        {
            var forward = Transform.Forward;
            var angle = GameplayHelper.AngleBetween(new Vector2(forward.X, forward.Z), _aimDirection);
            // Both limits are included: with 30 and 150, an angle of 90 counts, while 10 and 170
            // do not.
            return _isAiming && angle >= _minAngle && angle <= _maxAngle;
        }
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || IsAimingSideways == _isFaster)
            return;

        _isFaster = !_isFaster;
        // The bonus is added and later subtracted, which preserves what else is in
        // AdditionalSpeed. This balances only if _additionalSpeed stays the same while _isFaster
        // is true.
        _movement.AdditionalSpeed += _isFaster ? _additionalSpeed : -_additionalSpeed;
        _movement.ResetSpeed(0);
        if (_isFaster)
            RpcAddBonus();
        else
            RpcRemoveBonus();
    }

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling) => (_isAiming, _aimDirection) = (true, dir);

    public void StopAimRotationImmediately() => _isAiming = false;

    public void StopAimRotation() => _isAiming = false;

    public void HideDynamicAim(SkillProfile skillProfile) => _isAiming = false;

    public void HideGenericAim(SkillProfile skillProfile) => _isAiming = false;

    public void DraggedAimToCenter(SkillProfile skillProfile) => _isAiming = false;

    protected override void AwakeCallback() => _movement = GetComponent<MovementController>()!;

    [ClientCall(LastsUntil = nameof(RpcRemoveBonus))] private partial void RpcAddBonus();

    [ClientCall] private partial void RpcRemoveBonus();

    private void OnRpcAddBonus()
    {
        // Duration carries a ratio of speeds here, not a time: a raw speed of 4 and a speed of 6
        // give about 0.67. OnRpcRemoveBonus passes 1.
        foreach (var special in SceneObject.Each<ISpecial>())
            special.StartPassive(new SpecialProperties(PassiveName, Duration: _movement.RawSpeed / _movement.Speed));
    }

    private void OnRpcRemoveBonus()
    {
        foreach (var special in SceneObject.Each<ISpecial>())
            special.StopPassive(new SpecialProperties(PassiveName, Duration: 1));
    }
}
