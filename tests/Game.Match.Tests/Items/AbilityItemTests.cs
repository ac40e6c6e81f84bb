/*
 * Plays whole matches in which Ann wears one item and checks what it does for her and what Bob
 * sees of it. Join from ItemMatch equips her, Do acts on the server's copies of the players, and
 * Match.Wait lets the match run until the effect is due. Results are read on the side where they
 * matter: statuses on the server, minimap data on the player's own client and visual effects on
 * Bob's. Watch records effects from the moment it is called, so it comes before the actions under
 * test.
 */
using System.Numerics;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Status;
using Protos;

namespace Game.Match.Tests.Items;

/// <summary>Items that work as ability graphs, and the effects that others see of them.</summary>
public sealed class AbilityItemTests : ItemMatch
{
    [Fact]
    public void A_heat_camera_shows_enemies_out_of_sight()
    {
        var ann = Join("infrared_binoculars");
        // Ann stands at x = 10, so this puts 24 units between them.
        Do(Bob, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(-14, 0, 0)));
        Match.Wait(3);
        Assert.Contains(Server(Bob).NetId, Shown(ann)!);
        // Bob wears no such item and has no data at all, which is not the same as an empty list.
        Assert.Null(Shown(Bob));
        Assert.Empty(Match.Errors);

        uint[]? Shown(Visitor who) => who.Side.Run(() => who.Own!.GetComponent<PlayerController>()!.GetMinimapInfraredData()?.Select(static seen => seen.NetId).ToArray());
    }

    /// <summary>The camera's wearer can then land beside them.</summary>
    [Fact]
    public void A_heat_camera_shows_good_weapons_and_medkits_before_the_match_begins()
    {
        // This test needs a long lobby and so opens its own match. The wait of 4 below ends well
        // within the 20 seconds, and the state is checked to be sure.
        using var match = OpenMatch.Dedicated(lobbySeconds: 20);
        match.Profiles["ann"] = new GetPlayerProfileAnswer { Items = new PlayerProfileItems { Items = { new PlayerProfileItem { Key = "infrared_binoculars", Level = 1 } } } };
        var ann = match.Join("ann");
        match.Wait(4);
        Assert.Equal(MatchState.Lobby, match.Referee.State);
        Assert.Contains(ann.Side.Run(() => ann.Own!.GetComponent<PlayerController>()!.GetMinimapInfraredData())!, static seen => seen.Profile.Category == SkillCategory.MedKit);
        Assert.Empty(match.Errors);
    }

    [Fact]
    public void Rockets_get_faster_with_each_shot_that_hits_and_burn_out_together()
    {
        var ann = Join("turbo_rockets");
        var seen = Watch(ann);
        Match.Wait(5);
        var speeds = new List<float>();
        for (var i = 0; i < 4; i++)
        {
            Hit(ann);
            Match.Wait(1);
            // Rounding hides the small errors of adding floats, so the speeds can be compared
            // exactly.
            speeds.Add(MathF.Round(Speed(), 2));
        }

        // Each shot adds 0.07 up to three steps, so the fourth stays at 0.21. Both arrows of a
        // shot hit, yet they count as one step.
        Assert.Equal([0.07f, 0.14f, 0.21f, 0.21f], speeds);
        // The steps do not fade one by one: the whole speed is gone after this wait, and the next
        // hit starts again at 0.07.
        Match.Wait(6);
        Assert.Equal(0, Speed(), 0.001);
        Hit(ann);
        Match.Wait(1);
        Assert.Equal(0.07f, Speed(), 0.001);
        // Each step's effect ends before the next begins. The fourth hit adds no line because the
        // step stays at 3, and the last line is from the hit after the burnout.
        Assert.Equal(
            ["+TurboRocketSpeed1", "-TurboRocketSpeed1", "+TurboRocketSpeed2", "-TurboRocketSpeed2", "+TurboRocketSpeed3", "-TurboRocketSpeed3", "+TurboRocketSpeed1"],
            seen.Where(static effect => effect.Contains("RocketSpeed", StringComparison.Ordinal)));
        Assert.Single(seen, "+TurboRocketReachMax");
        Assert.Empty(Match.Errors);

        float Speed() => Match.ServerSide.Run(() => Server(ann).GetComponent<StatusSystem>()!.GetValue(GameCore.Config.Load<StatusValue>("TurboRocketsSpeedUpStatusValue")!));
    }

    [Fact]
    public void A_clover_makes_lucky_for_a_while_and_then_rests()
    {
        var ann = Join("four_leaf_clover");
        Match.Wait(5);
        Assert.False(Has(ann, "LuckyDropStatusBehaviour"));
        Hurt(100);
        Assert.True(Has(ann, "LuckyDropStatusBehaviour"));
        Match.Wait(13);
        Hurt(100);
        // Bob was hurt again just before this check, so the status has not merely run out: the
        // item is resting and does not answer a new hit.
        Assert.False(Has(ann, "LuckyDropStatusBehaviour"));
        Match.Wait(8);
        Hurt(100);
        // The hit before this one has made Ann lucky again, and Bob dies while that lasts, which
        // is what brings the lucky drop.
        Hurt(30_000);
        Assert.True(Match.ServerSide.Run(static () => Runtime.Current.Scenes.FindAll<DroppableController>().Any(static thing => thing.DropOrigin == DropOrigin.LuckyDrop)));
        Assert.Empty(Match.Errors);

        void Hurt(int damage)
        {
            Do(Bob, bob => bob.GetComponent<HealthController>()!.TakeDamage(damage, Server(ann).SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
            Match.Wait(0.2);
        }
    }

    [Fact]
    public void A_belt_shows_until_the_special_is_ready_that_it_is_back_sooner()
    {
        var ann = Join("trophy_belt");
        var seen = Watch(ann);
        Match.Wait(5);
        Do(ann, KnockOut);
        Match.Wait(1);
        Assert.DoesNotContain("+CooldownReduction", seen); // there is no cooldown to shorten
        // The effect has two ways to end, one for each round: in the first the special becomes
        // ready, in the second Ann dies. The counts of starts and ends go (1, 0), (1, 1), (2, 1),
        // (2, 2).
        for (var uses = 1; uses <= 2; uses++)
        {
            Do(ann, static player => player.GetComponent<GameInventoryController>()!.UseSkillInSlot(InventorySlotType.Special, GameCore.Tick));
            Do(ann, KnockOut);
            Match.Wait(0.2);
            Assert.Equal((uses, uses - 1), (Count("+CooldownReduction"), Count("-CooldownReduction")));
            if (uses == 1)
                SpinWait.SpinUntil(() => IsReady());
            else
                Do(ann, Kill);

            Match.Wait(0.2);
            Assert.Equal((uses, uses), (Count("+CooldownReduction"), Count("-CooldownReduction")));
        }

        int Count(string effect) => seen.Count(heard => heard == effect);

        bool IsReady()
        {
            Match.Wait(0.1);
            return Match.ServerSide.Run(() => Server(ann).GetComponent<GameInventoryController>()!.GetCooldownTimePercentLeft(InventorySlotType.Special) == 0);
        }

        // Takes out the first bot still alive and credits the player. The test calls it three
        // times, so it needs that many living bots.
        static void KnockOut(PlayerController player) => GameCore.MatchReferee!.PlayersCollection.BotsInGame.First(static bot => !bot.GetComponent<HealthController>()!.IsDead())
            .GetComponent<HealthController>()!.TakeDamage(30_000, player.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
    }

    /// <summary>Records the effects that Bob's client shows on a player.</summary>
    private List<string> Watch(Visitor who) => Bob.Side.Run(() => Bob.Side.Find(who.Own!).SceneObject.AddComponent<StatusDisplay>().Heard);

    /// <summary>Reports a shot and its hit to the player's components, as weapons do.</summary>
    private void Hit(Visitor by) => Do(by, static player =>
    {
        var bow = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(SkillRarity.Uncommon)!;
        foreach (var skill in player.GetComponents<ISkill>())
            skill.OnSkillUsed(bow, InventorySlotType.FirstWeapon, GameCore.Tick);
        // Two arrows of the same shot hit, so an item that should count shots must not count each
        // hit.
        for (var arrow = 0; arrow < 2; arrow++)
        {
            foreach (var shooter in player.GetComponents<IHitCategory>())
                shooter.OnHitCategory(SkillCategory.Bow);
        }
    });
}
