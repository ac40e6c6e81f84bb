/*
 * Erupts once at the start as a warning and then at intervals while the match is running, on the
 * server only. Both ways lead to Erupt, which spawns bombs and a burning area for each. Setup must
 * come before the object is spawned, because StartCallback already reads the bomb data.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>A volcano that throws lava bombs at random points around it.</summary>
[Spawned]
public sealed partial class LavaBombSpawnerController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    private const int KnockBack = 10;

    private LavaBombData _bombData = null!;
    private int _ticks;

    /// <summary>On the server, sets the properties of the bombs.</summary>
    public void Setup(LavaBombData bombData) => _bombData = bombData;

    public void FixedUpdateLoop()
    {
        if (!IsServer || !GameCore.MatchReferee.Exists() || GameCore.MatchReferee.State != MatchState.Running)
            return;

        // The counter is compared before it goes up: with a delay of 3, three calls return and the
        // fourth erupts. Ticks outside of the running match do not count.
        if (_ticks++ < _bombData.BombSpawnDelayTicks)
            return;

        _ticks = 0;
        Erupt(_bombData, _bombData.BombExplodeDamage);
    }

    /// <summary>The first eruption does no damage and only warns the players.</summary>
    protected override void StartCallback()
    {
        if (IsServer)
            Erupt(_bombData, damage: 0);
    }

    private void Erupt(LavaBombData data, short damage)
    {
        var origin = Transform.Position.ToVector2();
        for (var i = 0; i < data.BombsPerEruption; i++)
        {
            var (sin, cos) = MathF.SinCos(Runtime.Current.Random.Range(0, MathF.Tau));
            // Only the direction is random. With radii of 2 and 5, the bombs land on a circle of 5
            // units around the volcano.
            var target = origin + new Vector2(cos, sin) * MathF.Max(data.BombSpawnMinimumRadius, data.BombSpawnMaximumRadius);
            var bomb = Core.SceneObjectFactory.Instantiate<LavaBombController>(target.ToVector3(), Quaternion.Identity);
            bomb.SetupTimeBombDamage(
                new TimeBombProperties(
                    NetId, Tick, Tick + data.BombExplodeDelayTicks, data.BombExplodeRadius, damage, origin, target, (byte)SkillRarity.Common,
                    GameInputSystem.GetNextInputId(), IsCluster: false, IsCritical: false, StatusShootArray: null, VisualEffectWeapons: null),
                KnockBack);
            ServerSpawnController.SpawnObject(bomb.SceneObject);
            // The lava gets the same tick as the explosion, so both belong to one moment. Zero
            // explosion damage also makes the lava harmless, which keeps the warning eruption free
            // of damage.
            BombFireAreaController.Spawn<LavaBombFireAreaController>(new BombFireAreaProperties(
                data.BombExplodeRadius, damage == 0 ? 0 : data.BombFireAreaDamage, NetId, data.BombFireAreaDurationTicks,
                data.BombFireAreaDamageDurationTicks, data.BombFireAreaDelayTicks, target.ToVector3(), Tick + data.BombExplodeDelayTicks));
        }
    }
}
