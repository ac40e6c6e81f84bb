using Engine.Network;
using Game.Account.Characters;
using Game.Match.Simulation;
using Game.Match.Status;
using Protos;

namespace Game.Match.Movement;

/// <remarks>The server announces every change of speed some ticks ahead, so that all sides change it in the same tick.</remarks>
public sealed partial class MovementController
{
    private const float MinSpeed = 2;
    private const float MaxSpeed = 20;

    /// <summary>What is left before percentages, however much was taken off.</summary>
    private const float MinFlatSpeed = 0.1f;

    private const int SpeedChangesKept = 3;
    private const int TicksSpeedIsKept = 60;

    private readonly List<TemporarySpeedModifier> _modifiers = [];
    private StatusSystem? _statusSystem;
    private StatusValue? _speedModifierStatusValue;
    private StatusValue? _turboRocketStatusValue;

    /// <summary>Units per second now; writing it schedules a change.</summary>
    public float Speed
    {
        get => GetSpeedOnTick(Tick);
        set => ChangeSpeed(ToThousandths(value), 0);
    }

    /// <summary>Units per second that effects add; whoever changes it calls <see cref="ResetSpeed"/>.</summary>
    public float AdditionalSpeed { get; set; }

    /// <summary>The share by which effects change the speed: 0.25 is a quarter more.</summary>
    public float AdditionalSpeedPercentage => ValueOf(_speedModifierStatusValue) + ValueOf(_turboRocketStatusValue);

    private ProfileCharacterUpgrade? Upgrade => _playerController.Exists() ? _playerController.Profile?.CharacterUpgrade : null;

    public float GetSpeedOnTick(int tick)
    {
        for (var i = _speedChanges.Count - 1; i >= 0; i--)
        {
            if (_speedChanges[i].Tick <= tick)
                return _speedChanges[i].Speed / 1000f;
        }

        return RawSpeed;
    }

    /// <summary>On the server, computes the speed again and announces it.</summary>
    public void ResetSpeed(short delay) => ChangeSpeed(ToThousandths(IsSwimming ? WaterSpeedFinal() : GroundSpeedFinal()), delay);

    public float GroundSpeedFinal()
    {
        var multiplier = Upgrade is { GroundSpeed: > 0 } upgrade ? upgrade.GetGroundSpeedProgression((int)upgrade.GroundSpeed - 1) : 1;
        return GroundSpeed(multiplier * RawSpeed + AdditionalSpeed, AdditionalSpeedPercentage);
    }

    /// <summary>The speed on the ground that an upgrade level gives, for display.</summary>
    public float GetGroundSpeedForLevel(int level, IReadOnlyList<float>? progression, bool ignoreAdditionalSpeed)
    {
        var speed = ProgressionOf(level, progression) * RawSpeed;
        return ignoreAdditionalSpeed ? GroundSpeed(speed, 0) : GroundSpeed(speed + AdditionalSpeed, AdditionalSpeedPercentage);
    }

    /// <inheritdoc cref="GetGroundSpeedForLevel"/>
    public float GetWaterSpeedForLevel(int level, IReadOnlyList<float>? progression, bool ignoreAdditionalSpeed)
    {
        var speed = ProgressionOf(level, progression) * WaterSpeed;
        speed = ignoreAdditionalSpeed ? SpeedInWater(speed, 0) : SpeedInWater(speed + AdditionalSpeed, AdditionalSpeedPercentage);
        return Math.Clamp(speed, MinSpeed, MaxSpeed);
    }

    /// <summary>On the server, makes the character faster or slower for some ticks.</summary>
    public void AddTemporarySpeedModifier(float flatModifier, int durationInTicks, SpeedModifierOrigin origin)
    {
        if (!ServerOnly())
            return;

        _modifiers.Add(new TemporarySpeedModifier(flatModifier, Tick + durationInTicks, origin));
        AdditionalSpeed += flatModifier;
        ResetSpeed(0);
    }

    public void RemoveTemporarySpeedModifiers(SpeedModifierOrigin origin)
    {
        if (!ServerOnly())
            return;

        for (var i = _modifiers.Count - 1; i >= 0; i--)
        {
            if (_modifiers[i].Origin == origin)
                RemoveModifier(i);
        }

        ResetSpeed(0);
    }

    /// <summary>Tells the owner how its speed in water came about, for whoever looks into the messages.</summary>
    [TargetCall]
    public partial void TargetDebugSpeed(float speedMultiplier, float finalSpeed, float additionalSpeedPercentage, float baseSpeed, short level);

    private static void OnTargetDebugSpeed(float speedMultiplier, float finalSpeed, float additionalSpeedPercentage, float baseSpeed, short level)
    {
    }

    private static short ToThousandths(float speed) => (short)Math.Clamp(speed * 1000, short.MinValue, short.MaxValue);

    private static float GroundSpeed(float flat, float percentage)
    {
        flat = MathF.Max(MinFlatSpeed, flat);
        return Math.Clamp(flat + percentage * flat, MinSpeed, MaxSpeed);
    }

    /// <summary>In water a percentage is one of the base speed alone.</summary>
    private float SpeedInWater(float flat, float percentage) => MathF.Max(MinFlatSpeed, flat) + percentage * WaterSpeed;

    private static float ProgressionOf(int level, IReadOnlyList<float>? progression) =>
        level <= 0 || progression == null ? 1 : level <= progression.Count ? progression[level - 1] : 0;

    private float WaterSpeedFinal()
    {
        var level = (short)(Upgrade?.WaterSpeed ?? 0);
        var multiplier = level > 0 ? Upgrade!.GetWaterSpeedProgression(level - 1) : 1;
        var speed = SpeedInWater(multiplier * WaterSpeed + AdditionalSpeed, AdditionalSpeedPercentage);
        if (IsServer && IsConnectionReady)
            TargetDebugSpeed(multiplier, speed, AdditionalSpeedPercentage, RawSpeed, level);

        return Math.Clamp(speed, MinSpeed, MaxSpeed);
    }

    private float ValueOf(StatusValue? value) => _statusSystem.Exists() && value.Exists() ? _statusSystem.GetValue(value) : 0;

    private void LoadStatusValues()
    {
        var content = Assets.Main;
        _speedModifierStatusValue = content.Load<StatusValue>("SpeedModifierStatusValue");
        _turboRocketStatusValue = content.Load<StatusValue>("TurboRocketsSpeedUpStatusValue");
    }

    private void ChangeSpeed(short newSpeed, short delay)
    {
        if (!IsServer)
            return;

        var lead = Math.Min(LatencyTicks + GameConstants.PaddingDelayTicks, 2 * GameConstants.InputDelay);
        _speedChanges.Add(new SpeedChange(newSpeed, Tick + delay + lead));
    }

    private void ExpireSpeedModifiers()
    {
        for (var i = _modifiers.Count - 1; i >= 0; i--)
        {
            if (_modifiers[i].FinalTick > Tick)
                continue;

            RemoveModifier(i);
            ResetSpeed(0);
        }
    }

    private void TrimSpeedChanges()
    {
        while (_speedChanges.Count > SpeedChangesKept && _speedChanges[0].Tick < Tick - TicksSpeedIsKept)
            _speedChanges.RemoveAt(0);
    }

    private void RemoveModifier(int index)
    {
        AdditionalSpeed -= _modifiers[index].FlatModifier;
        _modifiers.RemoveAt(index);
    }

    private readonly record struct TemporarySpeedModifier(float FlatModifier, int FinalTick, SpeedModifierOrigin Origin);
}
