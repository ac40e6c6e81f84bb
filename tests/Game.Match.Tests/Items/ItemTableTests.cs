/*
 * Compares a wearer with a second cat in the same match, item by item, through one number that
 * must be greater for the wearer. Measure picks the number: values where less is better are
 * negated, and a missing component counts as 0. Measurements that need time to pass or a client's
 * view are taken first, outside the server's run, by SlideOf, SecondsInLake or a look at the
 * camera. The rest happen within a single run on the server.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Cameras;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;

namespace Game.Match.Tests.Items;

/// <summary>Items that change a value: it must be better for the wearer than for another player of the same animal.</summary>
public sealed class ItemTableTests : ItemMatch
{
    /// <summary>
    /// A new item needs a row here and a case in Measure. Without the case it would fall through to
    /// the default, which looks for an instant revive.
    /// </summary>
    [Theory]
    [InlineData("gummy_vitamins")]
    [InlineData("spare_bandage")]
    [InlineData("grabby_gloves")]
    [InlineData("bush_goggles")]
    [InlineData("binoculars")]
    [InlineData("snow_boots")]
    [InlineData("holy_sandals")]
    [InlineData("snorkel")]
    [InlineData("guard_manual")]
    [InlineData("trophy_belt")]
    [InlineData("spear_wind")]
    [InlineData("instant_revive")]
    public void Its_wearer_is_better_off(string item)
    {
        var ann = Join(item);
        // The second player gets the same animal as the wearer, so that differences between
        // animals do not count as an effect of the item.
        Match.Characters["cal"] = "cat";
        var cal = Match.Join("cal");
        Match.Wait(6); // from then on the players can be hurt
        // The comparison is strict, so an item without effect fails by giving equal values. Ann is
        // measured first, and whatever that changes in the match is still there when Cal's turn
        // comes.
        Assert.True(Measure(item, ann) > Measure(item, cal));
    }

    private float Measure(string item, Visitor who)
    {
        // These cases let the match run on or ask the client, so they stay outside the block that
        // runs on the server below.
        switch (item)
        {
            case "snow_boots":
                // Less sliding is better: a wearer who slides 1 unit scores -1 and beats another
                // player's 3 units, which score -3.
                return -SlideOf(who);
            case "holy_sandals":
                return SecondsInLake(who, PlayerStatus.Ground);
            case "snorkel":
                return SecondsInLake(who, PlayerStatus.UnderWater);
            case "binoculars":
                // Without any amplifier the sum is 0, so the wearer needs a view that is truly
                // wider.
                return who.Side.Run(() => who.Own!.GetComponents<IFovAmplifier>().Sum(static view => view.AdditionalFovPercentage));
        }

        return Match.ServerSide.Run(() =>
        {
            var player = Server(who);
            var health = player.GetComponent<HealthController>()!;
            var inventory = player.GetComponent<GameInventoryController>()!;
            switch (item)
            {
                case "gummy_vitamins":
                    // Taking all but 100 leaves room for the healing. At full health the cap would
                    // hide any difference between the two players.
                    Hurt(health, health.CurrentHealth - 100);
                    health.HealPercent(20, ChangeHealthOrigin.HealConsumable, force: false);
                    return health.CurrentHealth;
                case "spare_bandage":
                    Assert.True(inventory.AddSkill(GameCore.Config.SkillsConfig.SkillObjects.First(static skill => skill.Category == SkillCategory.MedKit).GetSkillProfile(SkillRarity.None)!, out _));
                    // The med-kit is already in the inventory when this blow falls, and the score
                    // is the health that is left afterwards.
                    Hurt(health, 30_000);
                    return health.CurrentHealth;
                case "grabby_gloves":
                    // Fewer ticks are better, hence the minus sign. Weapon, rarity and origin are
                    // the same for both players, so only the gloves can make a difference.
                    return -inventory.GetDroppableTicksToCollect(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(SkillRarity.Uncommon), DropOrigin.Death, 0);
                case "bush_goggles":
                    return player.GetComponent<VisibilityController>()!.GetGrassRadiusWithAddition(4);
                case "guard_manual":
                    var guard = GameCore.MatchReferee!.PlayersCollection.GuardsInGame[0].GetComponent<HealthController>()!;
                    var before = guard.CurrentHealth;
                    // The hit carries the player's id and goes through the usual delivery, so that
                    // bonuses against guards can take effect. The loss is returned and not the
                    // remaining health, because both players may strike the same guard.
                    HitDelivery.Deliver(guard.SceneObject, new HitData(player.NetId, -1, 200, 0, Vector3.UnitZ, guard.Transform.Position, 0, SkillCategory.Bow, SkillSubCategory.BowLong, IsCritical: false, StatusShootArray: null));
                    return before - guard.CurrentHealth;
                case "trophy_belt":
                    // The special is used first, as otherwise there would be no remaining time for
                    // a kill to shorten. The time left after the kill is negated, because less
                    // waiting is better.
                    inventory.UseSkillInSlot(InventorySlotType.Special, GameCore.Tick);
                    var victim = GameCore.MatchReferee!.PlayersCollection.BotsInGame[0].GetComponent<HealthController>()!;
                    victim.TakeDamage(30_000, player.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
                    return -inventory.RemainingTimeToUseSkill(InventorySlotType.Special);
                case "spear_wind":
                    return player.GetComponent<ISkillTrailKnockback>()?.KnockbackStrength ?? 0;
                default:
                    return player.GetComponent<IInstantRevive>()?.ReadyPercentage ?? 0;
            }
        });
    }

    /// <summary>
    /// No attacker is named, so nobody's bonuses change the damage, and invincibility is bypassed
    /// so that a protected player can be hurt too.
    /// </summary>
    private static void Hurt(HealthController health, int damage) => health.TakeDamage(damage, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);

    /// <summary>The distance that a player slides on after a run on ice.</summary>
    private float SlideOf(Visitor who)
    {
        // Each player starts from the same spot, and inertia is forced on, so no ice has to lie in
        // the arena.
        Do(who, static player =>
        {
            player.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, -10));
            player.GetComponent<InertiaController>()!.ForceEnableInertia(true);
        });
        who.Run(0, 1);
        Match.Wait(1);
        who.Do(static input => input.StopMoveInput());
        // The stop needs a moment to reach the server. Measuring begins only after that, so the
        // last steps of the run are not taken for sliding.
        Match.Wait(0.2);
        var stop = PlaceOf(who);
        Match.Wait(1);
        return Vector3.Distance(stop, PlaceOf(who));
    }

    /// <summary>The seconds for which a player has the status in a lake.</summary>
    private float SecondsInLake(Visitor who, PlayerStatus status)
    {
        var player = Server(who);
        // The lake is told directly that the player has entered, so no water has to be built and
        // nobody has to walk into it.
        Match.ServerSide.Run(() => new SceneObject("Lake").AddComponent<LakeController>().OnBiomeEnter(player.SceneObject));
        var seconds = 0f;
        // Ten seconds are sampled in 40 steps of 0.25, a fraction that float holds exactly, so no
        // rounding adds or drops a step. A status found in 12 samples gives 3 seconds.
        for (var left = 10f; left > 0; left -= 0.25f)
        {
            Match.Wait(0.25);
            if (player.GetComponent<PlayerStatusController>()!.Status == status)
                seconds += 0.25f;
        }

        return seconds;
    }

    private Vector3 PlaceOf(Visitor who) => Match.ServerSide.Run(() => Server(who).Transform.Position);
}
