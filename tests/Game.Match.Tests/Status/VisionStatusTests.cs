/*
 * Checks statuses that change who sees whom. Blind and Stinky are read on the server through Seen,
 * which asks the VisibilityController of the one looked at. Infrared vision is read on the client
 * that owns the viewer, where the minimap data arrives after some ticks.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Visibility;

namespace Game.Match.Tests.Status;

/// <summary>Statuses that change which players see each other.</summary>
public sealed class VisionStatusTests
{
    [Fact]
    public void The_blind_see_only_what_is_near()
    {
        using var world = new StatusWorld("<BlindStatusBehaviour name='Blind'/>");
        world.Match.Server.Run(() => world.Other.Transform.Position = new Vector3(3, 0, 0));
        // Blind cannot do without a radius. The refused call must not leave a half-applied status
        // behind either.
        Assert.Throws<ArgumentException>(() => world.Add("Blind"));
        Assert.False(world.Has("Blind"));

        // The other player stands at 3, outside the radius of 2. Only the carrier's own sight
        // suffers: the other one still sees the carrier.
        world.Add("Blind", ticks: 2, source: null, EffectType.None, (StatusAttributes.Radius, 2));
        Assert.Equal(VisibilityStatus.Invisible, Seen(world, world.Other, world.Carrier));
        Assert.Equal(VisibilityStatus.Visible, Seen(world, world.Carrier, world.Other));
        world.Match.Ticks(2);
        Assert.Equal(VisibilityStatus.Visible, Seen(world, world.Other, world.Carrier));
    }

    [Fact]
    public void The_stinky_cannot_hide_except_in_a_barrel()
    {
        using var world = new StatusWorld("<StinkyStatusBehaviour name='Stinky'/>");
        // Kept in a variable because the removal below needs its id.
        var barrel = new VisibilityConfig { Type = VisibilityType.Barrel };
        Hide(new VisibilityConfig { Type = VisibilityType.Grass });
        Assert.Equal(VisibilityStatus.Invisible, Seen(world, world.Carrier, world.Other));

        world.Add("Stinky", ticks: 5);
        Assert.Equal(VisibilityStatus.Visible, Seen(world, world.Carrier, world.Other));
        Hide(barrel);
        // Stinky lasts five ticks, used up here as 1 + 1 + 3. The grass stays in place all the
        // time, so the carrier is hidden again as soon as the status ends. In between, only the
        // barrel hides it.
        world.Match.Ticks(1);
        Assert.Equal(VisibilityStatus.Invisible, Seen(world, world.Carrier, world.Other));
        world.Match.Server.Run(() => world.Carrier.GetComponent<VisibilityController>()!.RemoveConfiguration(barrel.Id));
        world.Match.Ticks(1);
        Assert.Equal(VisibilityStatus.Visible, Seen(world, world.Carrier, world.Other));
        world.Match.Ticks(3);
        Assert.Equal(VisibilityStatus.Invisible, Seen(world, world.Carrier, world.Other));

        void Hide(VisibilityConfig area) => world.Match.Server.Run(() => world.Carrier.GetComponent<VisibilityController>()!.InjectConfiguration(area));
    }

    [Fact]
    public void Infrared_vision_shows_near_enemies_on_the_map_of_the_carrier()
    {
        using var world = new StatusWorld("<InfraredVisionStatusBehaviour name='Infrared'/>");
        var (server, client) = (world.Match.Server, world.Match.Clients[0]);
        var viewer = world.Match.SpawnPlayer<StatusSystem>("Carrier", client);
        world.Begin();
        server.Run(() =>
        {
            GameCore.TeamManager!.AddPlayer("a", viewer.NetId);
            GameCore.TeamManager.AddPlayer("b", world.Carrier.NetId);
            GameCore.TeamManager.AddPlayer("b", world.Other.NetId);
            // At 9 this enemy is outside the radius of 5, so only the carrier may appear on the
            // map.
            world.Other.Transform.Position = new Vector3(9, 0, 0);
            viewer.Add(
                world.Asset<StatusBehaviour>("Infrared"), 20, source: null, new Dictionary<string, float> { [StatusAttributes.InfraredRadius] = 5 }, EffectType.None);
        });
        world.Match.Ticks(12);
        // Reading uses the data up: the second call gets null until new data arrives. The order
        // and number of calls to Shown therefore matter.
        Assert.Equal([world.Carrier.NetId], Shown());
        Assert.Null(Shown());

        // The status lasts 20 ticks and ends during this wait, but data has arrived since the last
        // read. After the next wait there is none, as nothing renews it any more.
        world.Match.Ticks(20);
        Assert.NotNull(Shown());
        world.Match.Ticks(20);
        Assert.Null(Shown());

        IEnumerable<uint>? Shown() => client.Run(() => client.Find(viewer).GetComponent<PlayerController>()!.GetMinimapInfraredData()?.Select(static seen => seen.NetId));
    }

    /// <summary>
    /// The first player is the one looked at, the second the one who looks. Swapping them asks the
    /// opposite question, which the test of Blind relies on.
    /// </summary>
    private static VisibilityStatus Seen(StatusWorld world, StatusSystem hidden, StatusSystem seeker) =>
        world.Match.Server.Run(() => hidden.GetComponent<VisibilityController>()!.IsVisibleBy(seeker.GetComponent<VisibilityController>()));
}
