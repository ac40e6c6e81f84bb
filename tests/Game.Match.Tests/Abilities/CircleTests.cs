using Game.Match.Abilities;
using Game.Match.Simulation;

namespace Game.Match.Tests.Abilities;

public sealed class CircleTests
{
    [Theory]
    [InlineData("<IfBool name='a' otherwise='#b'/><RemoveAllInventoryLocks name='b' next='#a'/>", true)]
    [InlineData("<LoopNode name='a' interval='1' each='#b'/><RemoveAllInventoryLocks name='b' next='#a'/>", true)]
    [InlineData("<RemoveAllInventoryLocks name='a' next='#b'/><WaitSecondsNode name='b' seconds='1' next='#a'/>", false)]
    [InlineData("<LoopNode name='a' interval='1' each='#b'/><RemoveAllInventoryLocks name='b'/>", false)]
    public void Steps_that_lead_in_a_circle_without_taking_time_are_an_error_of_the_content(string steps, bool isError)
    {
        using var runtime = new Runtime();
        var folder = Directory.CreateTempSubdirectory("circles");
        try
        {
            File.WriteAllText(Path.Combine(folder.FullName, "Graph.xml"), $"<AbilityGraphItem start='#a'><flow>{steps}</flow></AbilityGraphItem>");
            using (runtime.Enter())
            {
                ContentTypes.Include(typeof(GameCore).Assembly);
                Assert.Equal(isError, Runtime.Current.Get<AssetDatabase>().Open(folder.FullName).Check().Any());
            }
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>A wait may turn out to be none.</summary>
    [Fact]
    public void A_run_that_never_ends_its_tick_is_broken_off_and_gives_its_player_back_control()
    {
        using var world = new AbilityWorld(0, """
            <AbilityGraphItem start='#lock'>
              <flow>
                <LockNode name='lock' what='Inventory' origin='AbilitySystemSpecial' next='#a'/>
                <RemoveAllMovementLocksNode name='a' next='#b'/>
                <WaitSecondsNode name='b' seconds='0' next='#a'/>
              </flow>
            </AbilityGraphItem>
            """);
        world.Run();
        world.OnServer(() => Assert.True(world.Abilities.InventoryController!.IsInventoryLocked));
        world.Match.Ticks(3);
        Assert.Single(world.Match.Errors);
        world.OnServer(() => Assert.False(world.Abilities.InventoryController!.IsInventoryLocked));
    }
}
