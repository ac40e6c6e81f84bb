/*
 * Turns the zone's position test into enter and exit notices for living, active players. Update
 * polls the tagged objects, and _outside remembers by NetId who was last found outside, so
 * observers hear only of changes. Protected players count as inside, by the same test that spares
 * them damage.
 */
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>On a client, notifies the visible players' components when their player crosses the zone's edge.</summary>
internal sealed class RedZoneNotices(RedZoneController zone, RedZoneData data)
{
    private const string PlayerTag = "Player";

    private readonly HashSet<uint> _outside = [];

    public void Update()
    {
        var players = SceneObjectContainer.GetSceneObjectsWithTag(PlayerTag);
        for (var i = 0; i < players.Count; i++)
        {
            if (players[i] is var player && player.Exists() && player.ActiveInHierarchy && player.GetComponent<HealthController>() is { } health && !health.IsDead())
                Update(player, health);
        }
    }

    private void Update(SceneObject player, HealthController health)
    {
        if (RedZoneDamage.IsProtected(player, health) || zone.IsPositionSafe(player))
        {
            // Remove returns false for a player who was already inside, so no exit notice is
            // repeated.
            if (!_outside.Remove(health.NetId))
                return;

            foreach (var observer in player.Each<IRedZone>())
                observer.ExitRedZone();
        }
        else if (_outside.Add(health.NetId))
        {
            // A player without this component gets 0 immune ticks.
            var immunity = player.GetComponent<IRedZoneTemporaryImmunity>();
            var immuneTicks = immunity.Exists() ? GameCore.ToTicksFromSeconds(immunity.RedZoneStartDelayInSeconds) : 0;
            foreach (var observer in player.Each<IRedZone>())
                observer.EnterRedZone(data.TicksToGiveDamage, immuneTicks);
        }
    }
}
