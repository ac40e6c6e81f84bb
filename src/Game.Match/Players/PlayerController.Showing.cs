/*
 * Turns a player and shows effects, specials and the cooldown bar on him. The public methods for
 * the server check ServerOnly and then make a client call, whose OnRpc handler passes the values
 * on to the components of the object that implement the matching interface. Turning and effects
 * are also applied directly on the server, through Turn and Show, which the client handlers share.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Movement;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Players;

/// <remarks>The server turns the player, and starts and ends what everybody sees on him.</remarks>
public partial class PlayerController
{
    /// <summary>
    /// Up to this length a vector counts as having no direction, and Turn uses yaw 0 instead of
    /// computing an angle from it.
    /// </summary>
    private const float ShortestDirection = 0.00001f;

    /// <summary>
    /// Set in AwakeCallback; stays null on an object without the component, which Turn then treats
    /// as never locked.
    /// </summary>
    private MovementController? _movement;

    /// <summary>Everything that shows the player on this program is in place.</summary>
    public event Action? OnPlayerSetupReady;

    /// <summary>
    /// An event can only be raised inside its own class, so other code has to go through this
    /// method.
    /// </summary>
    public void RaisePlayerSetupReady() => OnPlayerSetupReady?.Invoke();

    /// <summary>On the server, turns the player for everybody; a player who cannot move keeps his direction unless forced.</summary>
    public void AdjustOrientation(Vector2 direction, bool force)
    {
        if (!ServerOnly())
            return;

        // The server needs its own turn besides the call to clients. Turn sets an absolute yaw and
        // adds nothing to the old one, so applying the same direction twice does no harm.
        Turn(direction, force);
        RpcAdjustOrientation(direction, force);
    }

    /// <summary>On the server, lets the player turn by himself again.</summary>
    public void UnlockRotation()
    {
        if (ServerOnly())
            RpcUnlockRotation();
    }

    /// <summary>
    /// Acts on this machine only; NotifyEffect is the way to reach the clients too.
    /// </summary>
    public void StartEffect(EffectType effect, float durationInSeconds)
    {
        if (effect == EffectType.None)
            return;

        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StartEffect(effect, durationInSeconds);
    }

    public void StopEffect(EffectType effect)
    {
        if (effect == EffectType.None)
            return;

        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StopEffect(effect);
    }

    /// <summary>On the server, starts or ends an effect for everybody.</summary>
    public void NotifyEffect(EffectType effect, float durationInSeconds, bool shouldStop)
    {
        if (!ServerOnly())
            return;

        Show(effect, durationInSeconds, shouldStop);
        RpcNotifyEffect(effect, durationInSeconds, shouldStop);
    }

    public void ServerNotifyStartCooldownBar(float durationInSeconds)
    {
        if (ServerOnly())
            RpcNotifyStartCooldownBar(durationInSeconds);
    }

    public void SetCooldownBarPercentageServer(float percentage)
    {
        if (ServerOnly())
            RpcSetCooldownBarPercentage(percentage);
    }

    /// <summary>
    /// The property is synced, so the change reaches clients without a call of its own.
    /// </summary>
    public void ApplyWeaponPoisonBuff(bool isPoisoned) => HasPoisonWeaponBuff = isPoisoned;

    [ClientCall(Channel = 2)] public partial void RpcStartSpecial(SpecialProperties properties);

    [ClientCall(Channel = 2)] public partial void RpcStopSpecial(SpecialProperties properties);

    [ClientCall] private partial void RpcAdjustOrientation(Vector2 direction, bool force);

    [ClientCall] private partial void RpcUnlockRotation();

    [ClientCall(Channel = 2)] private partial void RpcNotifyEffect(EffectType effect, float durationInSeconds, bool shouldStop);

    [ClientCall(Channel = 2)] private partial void RpcNotifyStartCooldownBar(float durationInSeconds);

    [ClientCall(Channel = 3)] private partial void RpcSetCooldownBarPercentage(float percentage);

    private void OnRpcStartSpecial(SpecialProperties properties)
    {
        foreach (var observer in SceneObject.Each<ISpecial>())
            observer.StartSpecial(properties);
    }

    private void OnRpcStopSpecial(SpecialProperties properties)
    {
        foreach (var observer in SceneObject.Each<ISpecial>())
            observer.StopSpecial(properties);
    }

    /// <summary>
    /// The weapons take the direction even when Turn leaves the body alone because the player is
    /// locked.
    /// </summary>
    private void OnRpcAdjustOrientation(Vector2 direction, bool force)
    {
        Turn(direction, force);
        foreach (var weapon in SceneObject.Each<IAimWeapon>())
            weapon.ForceAimRotation(direction);
    }

    private void OnRpcUnlockRotation()
    {
        foreach (var weapon in SceneObject.Each<IAimWeapon>())
        {
            weapon.UnlockAllRotationChange();
            weapon.StopAimRotationImmediately();
            weapon.UnlockWeaponChange();
        }
    }

    /// <summary>A host has shown it when its server half said so.</summary>
    private void OnRpcNotifyEffect(EffectType effect, float durationInSeconds, bool shouldStop)
    {
        if (!IsServer)
            Show(effect, durationInSeconds, shouldStop);
    }

    /// <summary>
    /// The end value 0 lets the bar run empty, and with no elapsed time given it starts at its
    /// beginning when the call arrives.
    /// </summary>
    private void OnRpcNotifyStartCooldownBar(float durationInSeconds)
    {
        foreach (var bar in SceneObject.Each<IPlayerSkillCooldown>())
            bar.StartPlayerSkillCooldown(durationInSeconds, 0);
    }

    private void OnRpcSetCooldownBarPercentage(float percentage)
    {
        foreach (var bar in SceneObject.Each<IPlayerSkillCooldown>())
            bar.SetCooldownBarPercentage(percentage);
    }

    private void Show(EffectType effect, float durationInSeconds, bool shouldStop)
    {
        if (shouldStop)
            StopEffect(effect);
        else
            StartEffect(effect, durationInSeconds);
    }

    /// <summary>
    /// The lock is read from this machine's own movement component, so server and client each
    /// decide for themselves. A direction of (0, 0) does not keep the old rotation but resets the
    /// yaw to 0.
    /// </summary>
    private void Turn(Vector2 direction, bool force)
    {
        if (!force && _movement.Exists() && _movement.IsLocked)
            return;

        Transform.Rotation = Rotation.Yaw(direction.Length() <= ShortestDirection ? 0 : Rotation.YawOf(direction.ToVector3()));
    }
}
