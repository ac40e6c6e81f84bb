/*
 * Lets animals use their specials in a match with foes and checks what is left of it on the server
 * and the clients. Many tests follow one path: Start opens the match, Describe records everybody's
 * state, Face sets up the places, Use starts the special, and after enough ticks Compare must find
 * no difference from the record. Describe puts the animal first and its foes after it, so [..1]
 * means the animal alone and [1..] the foes alone. The record must be taken before the special
 * starts, and the ticks before the second one must outlast its effects.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tests.Weapons;
using Game.Match.Visibility;
using Game.Match.Weapons;

namespace Game.Match.Tests.Specials;

/// <summary>Rules that the specials of all animals must follow.</summary>
public sealed class EverySpecialTests
{
    /// <summary>The ticks after which even the longest special has ended.</summary>
    private const int TicksOfSpecial = 200;

    /// <summary>The ticks after which the effects on others have ended, too.</summary>
    private const int TicksToRecover = 60;

    /// <summary>
    /// The foes stand along the X axis, the direction in which Use aims.
    /// </summary>
    private static readonly Vector3[] Near = [new(2.5f, 0, 0), new(6, 0, 1)];
    /// <summary>
    /// Place pairs foes and places by index, so this needs as many entries as Near.
    /// </summary>
    private static readonly Vector3[] Far = [new(-28, 0, 28), new(28, 0, 28)];
    /// <summary>
    /// The loop picks its action by these words and by index 1, so words and order matter. Death
    /// must stay last, because a dead animal could not use its special for another ending.
    /// </summary>
    private static readonly string[] Endings = ["nothing", "a change of mind", "stun", "death"];

    /// <summary>
    /// The names come from the enum, so a new animal above None is tested without a change here.
    /// </summary>
    public static TheoryData<string> Animals =>
        [.. Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.None).Select(static animal => $"{animal}")];

    [Theory]
    [MemberData(nameof(Animals))]
    public void Others_see_it_and_nothing_is_left_of_it_whatever_ends_it(string animal)
    {
        using var match = Start(animal);
        var before = Describe(match);
        var left = new List<string>();
        foreach (var ending in Endings)
        {
            Face(match);
            // The count is taken anew for each ending, so that entries from an earlier round
            // cannot pass for this one.
            var shown = match.Shown(match.World.Clients[1]).Count;
            Use(match);
            match.World.Ticks(12);
            if (ending == Endings[1])
                match.Cancel();
            else if (ending == "death")
                StrikeDown(match);
            else
                match.Suffer(ending);

            match.World.Ticks(TicksOfSpecial);
            Assert.True(match.Shown(match.World.Clients[1]).Count > shown, $"Nobody sees it before {ending} ends it.");

            // The ladybug stays in the air until its player uses the special again.
            if (animal == nameof(CharacterEnum.Ladybug) && ending != "death" && match.OnServer(() => match.Of<MovementController>().Speed > match.Of<MovementController>().RawSpeed))
                Use(match);

            // A dead animal cannot be as before, so after death only the foes are compared.
            var lost = ending == "death" ? 1 : 0;
            // Out of reach, the foes can lose what still acts on them. They stood at Near when the
            // first record was taken, so the comparison must not depend on places.
            Place(match, Far);
            match.World.Ticks(TicksToRecover);
            // Differences are collected over all endings and asserted at the end, so one run
            // reports each ending that leaves something behind.
            left.AddRange(Compare(before[lost..], Describe(match)[lost..]).Select(change => $"After {ending}: {change}"));
        }

        Assert.Empty(left);
    }

    /// <summary>Without an end on the other clients, marks would stay on the ground, and animals in the middle of a leap.</summary>
    [Theory]
    [MemberData(nameof(Animals))]
    public void Others_see_whom_it_hits_and_that_it_ends(string animal)
    {
        using var match = Start(animal);
        Face(match);
        // The onlookers must be on the foes of each side before the special starts, or they would
        // miss a hit.
        var struck = match.World.Sides.ConvertAll(side => side.Run(() => Array.ConvertAll(match.Foes, foe => side.Find(foe).AddComponent<Onlooker>())));
        Use(match);
        match.World.Ticks(TicksOfSpecial);
        Assert.All(struck, side => Assert.Equal(struck[0].Select(static foe => foe.SawHit), side.Select(static foe => foe.SawHit)));
        var (own, others) = (match.Shown(match.World.Clients[0]), match.Shown(match.World.Clients[1]));
        // Each end that the player's own client shows must also appear on the other client. Except
        // works on sets, so it does not matter how often an entry appears.
        Assert.Empty(own.Where(static entry => entry.StartsWith('-')).Except(others));

        // Animals that have not moved look the same way to everybody.
        var seen = match.World.Clients.ConvertAll(side => side.Run(() => side.Find(match.Animal).Transform));
        // The animal started at the origin, so a distance of at most 0.1 means that it has not
        // moved. A product of 0.9 allows the two directions to differ by about 25 degrees.
        Assert.True(seen[0].Position.Length() > 0.1f || Vector3.Dot(seen[0].Forward, seen[1].Forward) > 0.9f, $"It looks {seen[0].Forward}, and others see it look {seen[1].Forward}.");
    }

    [Theory]
    [MemberData(nameof(Animals))]
    public void Who_was_knocked_down_in_the_middle_is_as_before_once_he_is_up_again(string animal)
    {
        using var match = Start(animal);
        // The foe who revives him later has to be a friend. The record comes after this, so the
        // change of sides is not taken for a trace of the special.
        match.MakeFriends();
        var before = Describe(match);
        Face(match);
        Use(match);
        match.World.Ticks(12);
        StrikeDown(match);
        match.World.Ticks(40);
        // Start allows 60 seconds on the ground, far more than these 40 ticks, so he must still
        // lie there and can be revived.
        Assert.True(match.OnServer(() => match.Of<HealthController>().IsOnGround), "He does not lie on the ground.");
        match.OnServer(() => match.Of<HealthController>().Revive(match.Foes[0].SceneObject));
        match.World.Ticks(5);
        // Full health is restored so that what the fall cost him does not show up as a difference.
        match.OnServer(() => match.Of<HealthController>().Heal(100_000, ChangeHealthOrigin.HealingPool, force: true));
        match.World.Ticks(TicksOfSpecial);
        Assert.Empty(Compare(before, Describe(match)));
    }

    /// <summary>Echidnas return a part of each damage, so an attacker may die in the middle of its special.</summary>
    [Theory]
    [MemberData(nameof(Animals))]
    public void Who_dies_of_his_own_blow_leaves_his_victims_free(string animal)
    {
        using var match = Start(animal);
        var before = Describe(match);
        Face(match);
        Use(match);
        // The handler runs on the server inside the foe's damage event, so the attacker dies while
        // his blow is still being dealt. The check of IsDead keeps a hit on the second foe from
        // killing him again.
        match.OnServer(() => Array.ForEach(match.Foes, foe => foe.OnTookDamage += (_, attacker, _) =>
        {
            if (attacker == match.Animal.SceneObject && !match.Of<HealthController>().IsDead())
                match.Suffer("death");
        }));
        match.World.Ticks(TicksOfSpecial);
        Place(match, Far);
        match.World.Ticks(TicksToRecover);
        Assert.Empty(Compare(before[1..], Describe(match)[1..]));
    }

    [Theory]
    [InlineData("Crocodile")]
    [InlineData("Rhino")]
    [InlineData("Crab")]
    [InlineData("Snake")]
    [InlineData("Lemur")]
    [InlineData("Polarbear")]
    public void Nobody_is_hurt_or_dragged_through_a_wall(string animal)
    {
        // The wall is 0.3 thick around 0.85 and so reaches from 0.7 to 1, between the animal at 0
        // and the foe at 1.6. Each side gets its own wall. A foe that ends at 1 or less was
        // dragged into it or through it.
        using var match = SpecialMatch.InTheOpen(animal, host: false, static _ => { }, new Vector3(1.6f, 0, 0));
        foreach (var side in match.World.Sides)
        {
            side.Run(static () =>
            {
                var wall = new SceneObject("Wall") { Layer = 13 };
                wall.Transform.Position = new Vector3(0.85f, 0, 0);
                wall.AddComponent<BoxCollider>().Size = new Vector3(0.3f, 4, 8);
            });
        }

        Use(match);
        match.World.Ticks(TicksToRecover);
        Assert.True(match.Foes[0].Transform.Position.X > 1);
        Assert.Equal([false], match.AreHurt);
    }

    /// <summary>On a host, a barrel is an obstacle for shots, and it stands around its player.</summary>
    [Theory]
    [InlineData("Crocodile")]
    [InlineData("Lion")]
    public void A_barrel_is_no_wall_for_who_hides_in_it(string animal)
    {
        using var match = Start(animal, host: true);
        Face(match);
        Assert.True(match.OnServer(() => BarrelGameInputSystem.PlacePlayerInsideBarrel(match.Foes[0].SceneObject)));
        match.World.Ticks(5);
        Use(match);
        var isHeld = false;
        // The hold may be over before the 60 ticks are, so it is looked for after each tick and
        // remembered.
        match.World.Ticks(TicksToRecover, () => isHeld |= match.OnServer(() => match.Foes[0].GetComponent<MovementController>()!.IsLocked));
        Assert.True(isHeld);
    }

    [Theory]
    [MemberData(nameof(Animals))]
    public void Friends_come_to_no_harm(string animal)
    {
        using var match = Start(animal);
        match.MakeFriends();
        Face(match);
        Use(match);
        // Looking every 10 ticks also catches harm that would have passed by the end of the 120.
        for (var i = 0; i < 12; i++)
        {
            match.World.Ticks(10);
            match.OnServer(() => Assert.All(match.Foes, static friend =>
            {
                var movement = friend.GetComponent<MovementController>()!;
                Assert.Equal(friend.MaxHealth, friend.CurrentHealth);
                Assert.False(friend.GetComponent<VisibilityController>()!.IsBlind, "He sees nothing.");
                Assert.False(movement.IsLocked || friend.GetComponent<GameInventoryController>()!.IsInventoryLocked, "He is held.");
                // A friend may become faster, but not slower than his raw speed.
                Assert.True(movement.Speed >= movement.RawSpeed, "He is slow.");
            }));
        }
    }

    /// <summary>The player's client starts the special before the server. The server's refusal may arrive before or after the client's start.</summary>
    [Theory]
    [MemberData(nameof(Animals))]
    public void Whose_special_the_server_refuses_goes_on_without_it(string animal)
    {
        foreach (var delay in (double[])[0.04, 0.15])
        {
            using var match = Start(animal, delay: delay);
            Face(match);
            match.LetItBeReady();
            match.World.Ticks(10);
            var before = Describe(match);
            // Only the server's inventory is changed, so the client still accepts the use and
            // starts the special, which the server then refuses.
            match.OnServer(() => match.Of<GameInventoryController>().SetInventoryToBufferMode(15));
            Assert.True(match.Use(), "It cannot be used.");
            // 15 ticks are 0.75 seconds, longer than the way there and back even with a delay of
            // 0.15.
            match.World.Ticks(15);
            Assert.Empty(Compare(before[..1], Describe(match)[..1]));
            Assert.DoesNotContain(match.Shown(match.World.Clients[1]), static shown => shown.StartsWith('+'));
        }
    }

    [Theory]
    [MemberData(nameof(Animals))]
    public void Whoever_is_stunned_before_it_begins_still_has_it(string animal)
    {
        using var match = Start(animal);
        Face(match);
        match.LetItBeReady();
        match.World.Ticks(10);
        var before = Describe(match);
        Assert.True(match.Use(), "It cannot be used.");
        // The special has started on the client by now, and the stun meets it on the server before
        // it begins there.
        match.World.Ticks(2);
        match.Suffer("stun");
        match.World.Ticks(TicksToRecover);
        Assert.Empty(Compare(before[..1], Describe(match)[..1]));
        // Server and client must agree that the special was not used up.
        Assert.All([match.World.Server, match.Player], side => Assert.True(side.Run(() => side.Find(match.Animal).GetComponent<GameInventoryController>()!.CanUseSkill(InventorySlotType.Special))));
    }

    /// <summary>All animals use their specials at once, close together, and often enough for flying animals to land again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_stays_held_fast_or_slow_after_all_have_used_theirs_on_each_other(bool host)
    {
        using var match = Start(nameof(CharacterEnum.Fox), host);
        // The fox is already there as the match's own animal, so the others are those above it in
        // the enum.
        var names = Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.Fox).Select(static animal => $"{animal}Controller").ToArray();
        PlayerController[] crowd = [match.Animal, .. names.Select((name, place) =>
        {
            match.World.Register(name);
            return match.Join(name, 5 * PlaceOf(place + 1));
        })];
        match.World.Ticks(40);
        // Nobody may die in the crowd, because a dead animal would differ from its record at the
        // end.
        match.OnServer(() => Array.ForEach(crowd, static animal => animal.GetComponent<HealthController>()!.CantDie = true));
        var before = Array.ConvertAll(crowd, animal => match.Describe(animal));
        var used = new HashSet<string>();
        for (var round = 0; round < 4; round++)
        {
            match.OnServer(() =>
            {
                for (var i = 0; i < crowd.Length; i++)
                {
                    crowd[i].GetComponent<MovementController>()!.SyncWarp(PlaceOf(i));
                    crowd[i].GetComponent<GameInventoryController>()!.ResetCooldown(InventorySlotType.Special);
                    // The input goes in on the server without validation. The set keeps each name
                    // once, so an animal counts if it succeeded in any of the four rounds.
                    if (crowd[i].GetComponent<GameInputController>()!.AddInput(
                        new SpecialGameInput(InventorySlotType.Special, GameCore.Tick, 0, 0.5f * Vector2.UnitX), sendToServer: true, serverValidation: false))
                        used.Add(crowd[i].Name);
                }
            });
            match.World.Ticks(60);
        }

        // The panda cannot use its special without a bush.
        Assert.Equal(crowd.Length - 1, used.Count);
        match.World.Ticks(TicksOfSpecial);
        // Five times the spacing puts neighbours 10 apart instead of 2, and the ticks after it let
        // the last effects run out before the comparison.
        match.OnServer(() =>
        {
            for (var i = 0; i < crowd.Length; i++)
            {
                crowd[i].GetComponent<MovementController>()!.SyncWarp(5 * PlaceOf(i));
                crowd[i].GetComponent<HealthController>()!.Heal(100_000, ChangeHealthOrigin.HealingPool, force: true);
            }
        });
        match.World.Ticks(TicksOfSpecial);
        Assert.Empty(Compare(before, Array.ConvertAll(crowd, animal => match.Describe(animal))));

        // Seven to a row, 2 apart: number 0 stands at (-6, 0, -6), and number 8, the second in the
        // second row, at (-4, 0, -4).
        static Vector3 PlaceOf(int number) => new(2 * (number % 7) - 6, 0, 2 * (number / 7) - 6);
    }

    /// <summary>
    /// States are paired by position, so both arrays must be cut in the same way. Equal pairs give
    /// nothing, and an empty result means that all is as before.
    /// </summary>
    private static IEnumerable<string> Compare(string[] before, string[] after) =>
        before.Zip(after).Where(static state => state.First != state.Second).Select(static state => $"{state.Second}\ninstead of\n{state.First}");

    private static SpecialMatch Start(string animal, bool host = false, double delay = 0.04) =>
        SpecialMatch.InTheOpen(animal, host, delay, static rules => rules.MaxOnGroundTimeInSeconds = 60, Near);

    /// <summary>Heals all foes, and places them where the special can reach them.</summary>
    private static void Face(SpecialMatch match)
    {
        Place(match, Near);
        match.OnServer(() =>
        {
            match.Of<MovementController>().SyncWarp(default);
            foreach (var foe in match.Foes)
                foe.Heal(100_000, ChangeHealthOrigin.HealingPool, force: true);
        });
        // The warps need some ticks to reach the clients, which would otherwise aim from old
        // places.
        match.World.Ticks(10);
    }

    private static void Place(SpecialMatch match, Vector3[] places) => match.OnServer(() =>
    {
        foreach (var (foe, place) in match.Foes.Zip(places))
            foe.GetComponent<MovementController>()!.SyncWarp(place);
    });

    /// <summary>Kills the animal. The first damage may only destroy its vehicle.</summary>
    private static void StrikeDown(SpecialMatch match)
    {
        // Death is checked before each blow, so an animal that dies of the first gets no second.
        // The ticks let a blow take effect before the next check.
        for (var blows = 0; blows < 2 && !match.OnServer(() => match.Of<HealthController>().IsDead()); blows++)
        {
            match.Suffer("death");
            match.World.Ticks(4);
        }
    }

    /// <summary>Uses the special. An animal that is still attacking may be busy for up to 20 ticks.</summary>
    private static void Use(SpecialMatch match)
    {
        // A refused use is tried again one tick later, and the test fails after 20 such ticks.
        // Tests that depend on the exact tick of the use call match.Use themselves.
        match.LetItBeReady();
        for (var waited = 0; !match.Use(Vector2.UnitX); waited++)
        {
            Assert.True(waited < 20, "It cannot be used.");
            match.World.Ticks(1);
        }
    }

    /// <summary>The states of the animal and of its foes, in this order, as the server and all clients have them.</summary>
    private static string[] Describe(SpecialMatch match) => [.. match.Everybody.Select(match.Describe)];
}
