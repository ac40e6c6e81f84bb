using Engine.Network;
using Game.Account.Characters;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Protos;

namespace Game.Match.Movement;

/// <summary>The speed of a character in each tick, from its upgrades and from effects.</summary>
/// <remarks>The server announces every change some ticks ahead, so that server and clients change the speed in the same tick.</remarks>
[Reusable]
internal sealed partial class MovementSpeed(MovementController character, SyncList<SpeedChange> changes)
{
    private const float MinSpeed = 2;
    private const float MaxSpeed = 20;

    /// <summary>The lowest speed in world units per second before percentages are applied.</summary>
    private const float MinFlatSpeed = 0.1f;

    private const int ChangesKept = 3;
    private const int TicksChangeIsKept = 60;

    private readonly List<TemporaryModifier> _modifiers = [];
    private PlayerController? _player;
    private PlayerLatencyController? _latency;
    private StatusSystem? _statusSystem;
    private StatusValue? _speedModifierStatusValue;
    private StatusValue? _turboRocketStatusValue;

    /// <summary>Additional speed from effects, in world units per second.</summary>
    public float Additional { get; set; }

    /// <summary>The share by which effects change the speed: 0.25 for a quarter more.</summary>
    public float AdditionalPercentage => ValueOf(_speedModifierStatusValue) + ValueOf(_turboRocketStatusValue);

    private static int Tick => GameCore.Tick;

    private ProfileCharacterUpgrade? Upgrade => _player.Exists() ? _player.Profile?.CharacterUpgrade : null;

    public void Setup(PlayerController? player, StatusSystem? statusSystem, Engine.Bundle content)
    {
        _player = player;
        _statusSystem = statusSystem;
        _latency = character.GetComponent<PlayerLatencyController>();
        _speedModifierStatusValue = content.Load<StatusValue>("SpeedModifierStatusValue");
        _turboRocketStatusValue = content.Load<StatusValue>("TurboRocketsSpeedUpStatusValue");
    }

    public float OnTick(int tick)
    {
        for (var i = changes.Count - 1; i >= 0; i--)
        {
            if (changes[i].Tick <= tick)
                return changes[i].Speed / 1000f;
        }

        return character.RawSpeed;
    }

    /// <summary>On the server, announces a speed.</summary>
    public void Change(float speed, short delay)
    {
        if (!character.IsServer)
            return;

        var thousandths = (short)Math.Clamp(speed * 1000, short.MinValue, short.MaxValue);
        // The change must lie ahead of the latency: if it took effect before the owner's client knows of it, the character would jerk back.
        var latency = Math.Max(GameCore.LatencyTicks, _latency.Exists() ? _latency.TicksLatency : 0);
        var lead = Math.Min(latency + GameConstants.PaddingDelayTicks, 2 * GameConstants.InputDelay);
        changes.Add(new SpeedChange(thousandths, Tick + delay + lead));
    }

    /// <summary>On the server, computes the speed again and announces it.</summary>
    public void Reset(short delay) => Change(character.IsSwimming ? InWater() : OnGround(), delay);

    public float OnGround()
    {
        var multiplier = Upgrade is { GroundSpeed: > 0 } upgrade ? upgrade.GetGroundSpeedProgression((int)upgrade.GroundSpeed - 1) : 1;
        return OnGround(multiplier * character.RawSpeed + Additional, AdditionalPercentage);
    }

    public float OnGroundAtLevel(int level, IReadOnlyList<float>? progression, bool ignoreAdditionalSpeed)
    {
        var speed = ProgressionOf(level, progression) * character.RawSpeed;
        return ignoreAdditionalSpeed ? OnGround(speed, 0) : OnGround(speed + Additional, AdditionalPercentage);
    }

    public float InWaterAtLevel(int level, IReadOnlyList<float>? progression, bool ignoreAdditionalSpeed)
    {
        var speed = ProgressionOf(level, progression) * character.WaterSpeed;
        speed = ignoreAdditionalSpeed ? InWater(speed, 0) : InWater(speed + Additional, AdditionalPercentage);
        return Math.Clamp(speed, MinSpeed, MaxSpeed);
    }

    public void AddModifier(float flatModifier, int durationInTicks, SpeedModifierOrigin origin)
    {
        _modifiers.Add(new TemporaryModifier(flatModifier, Tick + durationInTicks, origin));
        Additional += flatModifier;
        Reset(0);
    }

    public void RemoveModifiers(SpeedModifierOrigin origin)
    {
        for (var i = _modifiers.Count - 1; i >= 0; i--)
        {
            if (_modifiers[i].Origin == origin)
                RemoveModifier(i);
        }

        Reset(0);
    }

    /// <summary>On the server, ends expired modifiers and removes old speeds that no tick needs any more.</summary>
    public void BeginTick()
    {
        for (var i = _modifiers.Count - 1; i >= 0; i--)
        {
            if (_modifiers[i].FinalTick > Tick)
                continue;

            RemoveModifier(i);
            Reset(0);
        }

        while (changes.Count > ChangesKept && changes[0].Tick < Tick - TicksChangeIsKept)
            changes.RemoveAt(0);
    }

    private static float OnGround(float flat, float percentage)
    {
        flat = MathF.Max(MinFlatSpeed, flat);
        return Math.Clamp(flat + percentage * flat, MinSpeed, MaxSpeed);
    }

    private static float ProgressionOf(int level, IReadOnlyList<float>? progression) =>
        level <= 0 || progression == null ? 1 : level <= progression.Count ? progression[level - 1] : 0;

    /// <summary>Computes a speed in water, where percentages apply to the base speed only.</summary>
    private float InWater(float flat, float percentage) => MathF.Max(MinFlatSpeed, flat) + percentage * character.WaterSpeed;

    public float InWater()
    {
        var level = (short)(Upgrade?.WaterSpeed ?? 0);
        var multiplier = level > 0 ? Upgrade!.GetWaterSpeedProgression(level - 1) : 1;
        var speed = InWater(multiplier * character.WaterSpeed + Additional, AdditionalPercentage);
        if (character.IsServer && character.IsConnectionReady)
            character.TargetDebugSpeed(multiplier, speed, AdditionalPercentage, character.RawSpeed, level);

        return Math.Clamp(speed, MinSpeed, MaxSpeed);
    }

    private float ValueOf(StatusValue? value) => _statusSystem.Exists() && value.Exists() ? _statusSystem.GetValue(value) : 0;

    private void RemoveModifier(int index)
    {
        Additional -= _modifiers[index].FlatModifier;
        _modifiers.RemoveAt(index);
    }

    private readonly record struct TemporaryModifier(float FlatModifier, int FinalTick, SpeedModifierOrigin Origin);
}
