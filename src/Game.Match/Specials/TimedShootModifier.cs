using System.Numerics;
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Spoils the shots of a dazzled player for a while, or until they fall: they miss their direction and fly too far or too short.</summary>
[Reusable]
public sealed partial class TimedShootModifier : GameNetworkBehaviour, IShootModifier, IGameFixedUpdateObserver, IHealth
{
    private const float SmallestAngle = 30;
    private const float LargestAngle = 60;
    private const float ShortestDistance = 3;

    private int? _endTick;

    /// <summary>Raised on the server with every call, and on clients when the state changes.</summary>
    public event Action<bool>? OnTimedShootModifierChange;

    [Sync] public partial bool IsActive { get; private set; }

    public bool IsAimDrifting => IsActive;

    /// <summary>On the server, dazzles a living player for some ticks; -1 until it is ended.</summary>
    public void Activate(int duration = -1)
    {
        if (!ServerOnly() || GetComponent<HealthController>()?.IsDead() == true)
            return;

        if (!IsActive)
            RpcShow(true);

        IsActive = true;
        if (duration > 0)
            _endTick = Tick + duration;

        OnTimedShootModifierChange?.Invoke(true);
    }

    public void Deactivate()
    {
        if (!ServerOnly())
            return;

        if (IsActive)
            RpcShow(false);

        (IsActive, _endTick) = (false, null);
        OnTimedShootModifierChange?.Invoke(false);
    }

    public void FixedUpdateLoop()
    {
        if (IsServer && IsActive && Tick >= (_endTick ?? int.MaxValue))
            Deactivate();
    }

    void IHealth.OnFall()
    {
        if (IsServer && IsActive)
            Deactivate();
    }

    /// <summary>Keeps the initial value, so that longer aiming does not improve the shot.</summary>
    public float DynamicAimValueModifier(SkillProfile profile, float current, float initial, float final) =>
        IsActive && profile.SkillAimType is SkillAimType.DynamicAngle or SkillAimType.DynamicRadius ? initial : current;

    public float DistanceModifier(SkillProfile profile, float distance, float maxRange) =>
        IsActive ? float.Lerp(MathF.Max(distance / 2, ShortestDistance), MathF.Min(maxRange, distance * 3), Draw(1)) : distance;

    public Vector3 DirectionModifier(SkillProfile profile, Vector3 direction)
    {
        if (!IsActive)
            return direction;

        var degrees = float.Lerp(SmallestAngle, LargestAngle, Draw(2));
        return Vector3.Transform(direction, Rotation.Yaw((int)degrees % 2 == 0 ? -degrees : degrees));
    }

    [ClientCall(LastsUntil = nameof(RpcShow))] private partial void RpcShow(bool isDazzled);

    /// <summary>A pseudo-random number from 0 to 1 that server and clients compute alike for a shot of this tick.</summary>
    private float Draw(uint which)
    {
        var bits = ((uint)Tick * 0x9E3779B1u) ^ (NetId * 0x85EBCA77u) ^ (which * 0xC2B2AE3Du);
        bits = (bits ^ (bits >> 15)) * 0x2C1B3C6Du;
        return (bits ^ (bits >> 13)) / (float)uint.MaxValue;
    }

    private void OnRpcShow(bool isDazzled)
    {
        foreach (var shown in SceneObject.Each<IEffect>())
        {
            if (isDazzled)
                shown.StartEffect(EffectType.PeacockDazzle, 0);
            else
                shown.StopEffect(EffectType.PeacockDazzle);
        }

        if (!IsServer)
            OnTimedShootModifierChange?.Invoke(isDazzled);
    }
}
