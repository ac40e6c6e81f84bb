/*
 * Checks that a hunter whose profile lists courage has that instinct enabled on every side of the
 * match, and that an ability graph branches on the same condition. The server sets up the profile
 * and spawns the hunter, and ticks then carry it to the other side. Only after that does the graph
 * run on the server, leaving its outcome in persistent data.
 */
using Game.Match.Abilities;
using Game.Match.Players;
using Game.Match.Tests.Abilities;
using Game.Match.Tests.Items;
using Protos;

namespace Game.Match.Tests.Instincts;

public sealed class PrimalInstinctTests
{
    [Theory]
    [InlineData("courage", true)]
    [InlineData("fear", false)]
    public void An_instinct_is_awake_on_all_sides_if_its_player_has_earned_it(string earned, bool isAwake)
    {
        // The write node is reached only through the condition's next link, so the key "awake"
        // exists after a run just when the condition held.
        using var world = new AbilityWorld(1, """
            <AbilityGraphItem start='#test'>
              <flow>
                <IfPrimalEnabled name='test' next='#yes'/>
                <WritePersistentDataIntNode name='yes' key='awake' value='1'/>
              </flow>
            </AbilityGraphItem>
            """);
        var abilities = world.Match.Server.Run(() =>
        {
            var hunter = world.Match.Server.Instantiate("Hunter", default);
            // Both cases also carry the key "unknown", so a list that is merely non-empty must not
            // wake courage.
            var upgrade = new ProfileCharacterUpgrade { AchievedPrimalInstincts = new AchievedPrimalInstincts { Keys = { earned, "unknown" } } };
            hunter.GetComponent<PlayerController>()!.SetupProfile(new PlayerProfile("Eve", "eve", "cat", characterUpgrade: upgrade));
            world.Match.Server.NetworkServer.Spawn(hunter, null);
            return hunter.GetComponent<AbilitySystem>()!;
        });
        world.Match.Ticks(6);
        Assert.All(world.Match.Sides, side => Assert.Equal(isAwake, side.Run(() => side.Find(abilities).GetComponent<Courage>()!.IsEnabled)));

        world.OnServer(() => abilities.RunAbility(0, null, null));
        world.Match.Ticks(2);
        Assert.Equal(isAwake, abilities.TryGetPersistentData(0, "awake", out _));
    }
}
