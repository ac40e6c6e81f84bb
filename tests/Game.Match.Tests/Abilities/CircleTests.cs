/*
 * Checks that ability graphs which lead back to themselves, or whose steps lack something they
 * need, are reported, and that a run which breaks releases its lock. The theories on content wrap
 * their XML in a graph and hand it to AssertError, which opens it from a temporary folder and asks
 * only whether the check finds anything. The last theory runs a graph in an AbilityWorld instead
 * and reads the inventory lock before and after the break.
 */
using Game.Match.Abilities;
using Game.Match.Simulation;

namespace Game.Match.Tests.Abilities;

public sealed class CircleTests
{
    /// <summary>
    /// Two steps that lead to each other pass only if one of them waits, as the wait of 1 second
    /// does in the third case. A loop counts as a circle only when its each branch leads back to
    /// the loop itself.
    /// </summary>
    [Theory]
    [InlineData("<IfBool name='a' otherwise='#b'/><RemoveAllInventoryLocks name='b' next='#a'/>", true)]
    [InlineData("<LoopNode name='a' interval='1' each='#b'/><RemoveAllInventoryLocks name='b' next='#a'/>", true)]
    [InlineData("<RemoveAllInventoryLocks name='a' next='#b'/><WaitSecondsNode name='b' seconds='1' next='#a'/>", false)]
    [InlineData("<LoopNode name='a' interval='1' each='#b'/><RemoveAllInventoryLocks name='b'/>", false)]
    public void Steps_that_lead_in_a_circle_without_taking_time_are_an_error_of_the_content(string steps, bool isError) =>
        AssertError(isError, $"<AbilityGraphItem start='#a'><flow>{steps}</flow></AbilityGraphItem>");

    /// <summary>
    /// In the second case the circle closes through the references: a reads b, b reads it, and it
    /// points to a. In the third case a reads b twice, which is no circle because b reads nothing.
    /// </summary>
    [Theory]
    [InlineData("<SumNodeInt name='a' entry='#b'/><SumNodeInt name='b' entry='1' by='#a'/>", true)]
    [InlineData("<SumNodeInt name='a' entry='#b'/><ReferenceIntNode name='b' reference='#it'/>", true)]
    [InlineData("<SumNodeInt name='a' entry='#b' by='#b'/><SumNodeInt name='b' entry='1'/>", false)]
    [InlineData("<AmplifyDamageNode name='a' wasCritical='#b'/><BoolNode name='b'/>", false)]
    public void Values_that_depend_on_themselves_are_an_error_of_the_content(string values, bool isError) =>
        AssertError(isError, $"<AbilityGraphItem><data>{values}</data><references><AddReferenceNode name='it' reference='#a'/></references></AbilityGraphItem>");

    [Theory]
    [InlineData("<ApplyStatusNode/>")]
    [InlineData("<DealDamageNode><onDamage><RemoveStatusOnDamageDealtCallbackNode/></onDamage></DealDamageNode>")]
    [InlineData("<PlaySoundDBNode sound='0'/>")]
    public void Steps_without_what_they_are_about_are_an_error_of_the_content(string step) =>
        AssertError(isError: true, $"<AbilityGraphItem><flow>{step}</flow></AbilityGraphItem>");

    private static void AssertError(bool isError, string graph)
    {
        using var runtime = new Runtime();
        var folder = Directory.CreateTempSubdirectory("circles");
        try
        {
            File.WriteAllText(Path.Combine(folder.FullName, "Graph.xml"), graph);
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

    /// <summary>The run breaks in a circle whose wait takes 0 seconds, or at once at a first step that fails.</summary>
    [Theory]
    [InlineData("#lock", true)]
    [InlineData("#lock, #bad", false)]
    public void A_run_that_breaks_gives_its_player_back_control(string start, bool isLocked)
    {
        // With #lock alone the run breaks in one of the later ticks, so the lock still holds right
        // after Run. With #bad the second start step fails inside Run, because it asks for level 3
        // without any values.
        using var world = new AbilityWorld(0, $"""
            <AbilityGraphItem start='{start}'>
              <flow>
                <LockNode name='lock' what='Inventory' origin='AbilitySystemSpecial' next='#a'/>
                <RemoveAllMovementLocksNode name='a' next='#b'/>
                <WaitSecondsNode name='b' seconds='0' next='#a'/>
                <LevelFloatValuesNode name='bad' level='3'/>
              </flow>
            </AbilityGraphItem>
            """);
        world.Match.ExpectsErrors = true;
        world.Run();
        world.OnServer(() => Assert.Equal(isLocked, world.Abilities.InventoryController!.IsInventoryLocked));
        world.Match.Ticks(3);
        Assert.Single(world.Match.Errors);
        world.OnServer(() => Assert.False(world.Abilities.InventoryController!.IsInventoryLocked));
    }
}
