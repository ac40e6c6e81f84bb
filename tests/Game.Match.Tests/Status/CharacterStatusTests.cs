/*
 * Applies statuses to characters on the server, lets the match run for some ticks, and checks what
 * is in force while they last and after they end. Assets are loaded by name through the current
 * runtime, so adding a status and reading its value happen inside the server's Run.
 */
using Game.Match.Effects;
using Game.Match.Status;
using Game.Match.Tests.Movement;

namespace Game.Match.Tests.Status;

/// <summary>The effects of statuses on the game's own characters.</summary>
public sealed class CharacterStatusTests
{
    [Fact]
    public void A_slowed_character_is_slower_for_as_long_as_the_status_lasts()
    {
        using var match = new MovementMatch(players: 1, arena: static () => { });
        var (character, server) = (match.Characters[0], match.World.Server);
        // The status is added on the server alone, so the clients must learn of the new speed from
        // it.
        server.Run(() => character.GetComponent<StatusSystem>()!.Add(
            Runtime.Current.Get<AssetDatabase>().Main.Load<StatusBehaviour>("SlowDownStatusBehaviour")!,
            duration: 20,
            source: null,
            new Dictionary<string, float> { [StatusAttributes.Value] = -5 },
            EffectType.SlowStatus));
        match.World.Ticks(10);
        // A value of -5 takes away a quarter of the speed: 4.2 * 0.75 = 3.15. Only 10 of the 20
        // ticks have passed.
        foreach (var side in match.World.Sides)
            Assert.Equal(4.2f * 0.75f, Speed(side), 0.001f);

        // This makes 30 ticks in total, 10 more than the status lasts, so the full speed must be
        // back on all sides.
        match.World.Ticks(20);
        foreach (var side in match.World.Sides)
            Assert.Equal(4.2f, Speed(side), 0.001f);

        // Reads the speed from the side's own copy of the character, not from the server's.
        float Speed(MatchSide side) => side.Run(() => side.Find(character).Speed);
    }

    /// <summary>Two wolves howl one after the other, or two octopuses throw ink on the same enemy.</summary>
    [Theory]
    [InlineData("AttackUpTierStatusBehaviour", "AttackTierStatusValue", 5, 3, 5)]
    [InlineData("DefenseDownStatusBehaviour", "DefenseModifierStatusValue", -0.2f, -0.25f, -0.25f)]
    public void What_a_second_player_adds_neither_weakens_nor_ends_what_the_first_one_gave(string name, string value, float first, float second, float both)
    {
        using var match = new MovementMatch(players: 0, arena: static () => { });
        var character = match.World.Spawn<StatusSystem>("Character");
        match.World.Server.Run(() =>
        {
            var status = Runtime.Current.Get<AssetDatabase>().Main.Load<StatusBehaviour>(name)!;
            character.Add(status, duration: 20, source: 1, StatusAttributes.Of(first), EffectType.None);
            // The second status comes from another source and ends after 5 ticks, long before the
            // first one does.
            character.Add(status, duration: 5, source: 2, StatusAttributes.Of(second), EffectType.None);
        });
        // The waits add up, so the checks fall at ticks 2 and 12. At 2 the stronger value counts,
        // not the sum: 5 and 3 give 5, while -0.2 and -0.25 give -0.25. At 12 the second has
        // ended, and the first still gives its own value.
        foreach (var (ticks, expected) in ((int, float)[])[(2, both), (10, first)])
        {
            match.World.Ticks(ticks);
            Assert.Equal(expected, match.World.Server.Run(() => character.GetValue(Runtime.Current.Get<AssetDatabase>().Main.Load<StatusValue>(value)!)));
        }
    }

    [Theory]
    [InlineData("AttackUpTierStatusBehaviour")]
    [InlineData("BeeTurretStatusImmunityStatusBehaviour")]
    [InlineData("FireDamageStatusBehaviour")]
    [InlineData("FireImmunityStatusBehaviour")]
    [InlineData("GoredDamageStatusBehaviour")]
    [InlineData("KillBoostStatusBehaviour")]
    [InlineData("LuckyDropStatusBehaviour")]
    [InlineData("PoisonDamageStatusBehaviour")]
    [InlineData("SlowDownStatusBehaviour")]
    [InlineData("SpeedUpStatusBehaviour")]
    [InlineData("StatusImmunityStatusBehaviour")]
    public void Statuses_that_the_game_asks_for_by_name_can_be_applied(string name)
    {
        using var match = new MovementMatch(players: 0, arena: static () => { });
        var character = match.World.Spawn<StatusSystem>("Character");
        match.World.Server.Run(() =>
        {
            var status = Runtime.Current.Get<AssetDatabase>().Main.Load<StatusBehaviour>(name)!;
            Assert.NotNull(character.Add(status, duration: 2, source: null, attributes: null, EffectType.None));
        });
        // Three ticks outlast the duration of two, so the test also runs through the end of the
        // status.
        match.World.Ticks(3);
    }
}
