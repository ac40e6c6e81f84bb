/*
 * Checks the two ways in which one status can stand against another: refusing a new application,
 * and ending one that already runs. The first depends on the teams of carrier and source, which
 * the test sets on the server beforehand.
 */
using Game.Match.Simulation;

namespace Game.Match.Tests.Status;

public sealed class ImmunityTests
{
    private const string Statuses = """
        <EnemyDebuffImmunityStatusBehaviour name='Shelter'/>
        <TimedStatusBehaviour name='Wall'/>
        <TimedStatusBehaviour name='Slow' preventsApply='@Shelter, @Wall' cancelableBy='@Shelter'/>
        """;

    /// <summary>The carrier's protecting status, and the source of the slowing one.</summary>
    [Theory]
    [InlineData("Shelter", "enemy", false)]
    [InlineData("Shelter", "mate", true)]
    [InlineData("Shelter", "nobody", false)]
    [InlineData("Wall", "mate", false)]
    public void A_status_can_keep_out_another(string shelter, string source, bool comesThrough)
    {
        using var world = new StatusWorld(Statuses);
        world.Begin();
        world.Match.Server.Run(() =>
        {
            GameCore.TeamManager!.AddPlayer("a", world.Carrier.NetId);
            GameCore.TeamManager.AddPlayer(source == "mate" ? "a" : "b", world.Other.NetId);
        });
        world.Add(shelter, ticks: 5);

        // Add returns null for a refused application. Shelter lets a mate's status through but
        // stops one without a source, while Wall stops even a mate's.
        Assert.Equal(comesThrough, world.Add("Slow", ticks: 9, source == "nobody" ? null : world.Other.NetId) != null);
        world.Match.Ticks(6);
        Assert.NotNull(world.Add("Slow"));
    }

    [Fact]
    public void A_status_can_end_another()
    {
        using var world = new StatusWorld(Statuses);
        world.Add("Slow");
        world.Add("Wall");
        // Wall is listed in preventsApply but not in cancelableBy, so it leaves a running Slow
        // alone. Shelter is in both and ends it without a tick.
        Assert.True(world.Has("Slow"));
        world.Add("Shelter");
        Assert.False(world.Has("Slow"));
    }
}
