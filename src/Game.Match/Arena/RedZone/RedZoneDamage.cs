/*
 * Puts a burning status on living players and guards outside the circle, and takes it off when
 * they return or become protected. RedZoneController calls Update on the server, which computes
 * one base damage per call and passes both groups through Burn. A counter for each target, keyed
 * by NetId, decides when the status is applied again, with damage for the target's current
 * distance.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Arena;

/// <summary>Damages players and guards outside of the zone. The damage grows with the time and the distance.</summary>
internal sealed class RedZoneDamage(RedZoneController zone, RedZoneData data, DamageOverTimeStatusBehaviour status)
{
    private readonly Dictionary<uint, int> _ticksOutside = [];
    private readonly Dictionary<string, float> _attributes = new() { [StatusAttributes.DamageTick] = data.TicksToGiveDamage };

    public void Update(int elapsedTicks)
    {
        if (!GameCore.MatchReferee.Exists())
            return;

        // Squaring keeps early damage low: halfway, a range of 5 to 30 gives 5 + 0.25 * 25 =
        // 11.25, which rounds to 11 at modifier 1.
        var share = elapsedTicks / (float)data.TotalDurationTicks;
        var damage = MathF.Round(zone.DamageModifier * float.Lerp(data.StartDamage, data.EndDamage, MathF.Min(share * share, 1)));
        var players = GameCore.MatchReferee.PlayersCollection;
        Burn(players.AllInGamePlayers, damage);
        Burn(players.GuardsInGame, damage);
    }

    /// <summary>Flying and invincible animals take no damage.</summary>
    internal static bool IsProtected(SceneObject target, HealthController health) =>
        health.Invincible || target.GetComponent<PlayerStatusController>() is { Status: PlayerStatus.Flying };

    private void Burn(IReadOnlyList<SceneObject> targets, float damage)
    {
        for (var i = 0; i < targets.Count; i++)
        {
            var target = targets[i];
            if (target.Exists() && target.ActiveInHierarchy && target.GetComponent<HealthController>() is { } health && !health.IsDead())
                Burn(target, health, damage);
        }
    }

    private void Burn(SceneObject target, HealthController health, float damage)
    {
        if (target.GetComponent<StatusSystem>() is not { } statuses)
            return;

        if (IsProtected(target, health) || zone.IsPositionSafe(target))
        {
            // Only a target that was counted outside has an entry, so the status is removed once
            // per return and the next exit counts from 0.
            if (_ticksOutside.Remove(health.NetId))
                statuses.Remove(status, zone.NetId);

            return;
        }

        // If TicksToGiveDamage is 6, six calls only raise the counter; the seventh stores 0 and
        // applies the status.
        var ticks = _ticksOutside.GetValueOrDefault(health.NetId);
        _ticksOutside[health.NetId] = ticks < data.TicksToGiveDamage ? ticks + 1 : 0;
        if (ticks < data.TicksToGiveDamage)
            return;

        var distance = Vector3.Distance(target.Transform.Position, zone.Position) - zone.Radius;
        // The targets share this dictionary, so Damage must be set again before each Apply.
        _attributes[StatusAttributes.Damage] = MathF.Round(data.DamageMultiplierByDistance(distance) * damage);
        statuses.Apply(status, duration: null, zone.NetId, _attributes, EffectType.None);
    }
}
