/*
 * Loads the arena scene on a server without clients, searches its biome map for a bush and puts
 * three players in and around it. With them it checks who sees the hidden player, and then which
 * biomes his kills are recorded with. The scene must be loaded before the search, because
 * FindThicket reads the map of the current arena root. The ticks after spawning let biomes and
 * visibility settle before anything is asserted.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Players;
using Game.Match.Visibility;

namespace Game.Match.Tests.Visibility;

/// <summary>Tests the bushes of the game's own arena.</summary>
public sealed class ThicketTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 0);

    [Fact]
    public void Whoever_is_in_a_thicket_is_seen_only_by_those_beside_him()
    {
        var loading = _world.Server.Run(static () => Runtime.Current.Scenes.Load("Arena"));
        Patience.Until(() => loading.IsDone, () => _world.Ticks(1));

        _world.Register("FoxController");
        var middle = _world.Server.Run(FindThicket);
        var hidden = Spawn(middle);
        // FindThicket checked the same bush up to 1.3 along X, so 0.8 is still inside it. The 6 of
        // the next player is the very offset at which it found grass.
        var beside = Spawn(middle + new Vector3(0.8f, 0, 0));
        var outside = Spawn(middle + new Vector3(6, 0, 0));
        _world.Ticks(30);
        _world.Server.Run(() =>
        {
            Assert.Equal(VisibilityStatus.Invisible, hidden.IsVisibleBy(outside));
            Assert.Equal(VisibilityStatus.Visible, hidden.IsVisibleBy(beside));
            Assert.Equal(VisibilityStatus.Visible, outside.IsVisibleBy(hidden));

            // Missions count where a player was at the time of the last hit, even if the victim dies later.
            var stats = hidden.GetComponent<PlayerStatsController>()!;
            stats.KillPlayer(outside.SceneObject, otherOnRedzone: false);
            stats.GroundPlayer(outside.SceneObject);
            hidden.Transform.Position = outside.Transform.Position;
            // Refreshes the biome at the new place at once. Otherwise the last kill could say
            // "bush" merely because the move had not been noticed yet.
            hidden.GetComponent<BiomeController>()!.ForceUpdate();
            stats.KillPlayer(outside.SceneObject, otherOnRedzone: false);
            Assert.Equal(["bush|grass||False", "bush|grass||False"], stats.KillsData.Select(static kill => kill.ToString()));
        });
    }

    public void Dispose() => _world.Dispose();

    private VisibilityController Spawn(Vector3 place) => _world.Spawn<VisibilityController>("FoxController", position: place);

    /// <summary>Finds a place that is surrounded by the same bush, with grass beyond it.</summary>
    private static Vector3 FindThicket()
    {
        var map = ArenaRoot.Current!.Map;
        for (var x = -35f; x < 35; x += 0.5f)
        {
            for (var z = -35f; z < 35; z += 0.5f)
            {
                var place = new Vector2(x, z);
                // Comparing with the found entry, not just its type, demands the same bush 1 to
                // the left and 1.3 to the right.
                if (map[place] is { Type: BiomeType.BushDefault } found
                    && map[place + new Vector2(1.3f, 0)] == found && map[place - new Vector2(1, 0)] == found && map[place + new Vector2(6, 0)].Type == BiomeType.GrassDefault)
                    return new Vector3(x, 0, z);
            }
        }

        throw new InvalidOperationException("There is no thicket.");
    }
}
