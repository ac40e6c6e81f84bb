/*
 * Plays short matches on a dedicated server to see when a PlayerBotController uses its special,
 * which weapon it goes for and how it takes on a new profile. Open builds the scene that the tests
 * start from: a player joins and leaves, a bot controller is put on her animal at a fixed spot,
 * and one opponent stands at a chosen distance along X. A test then changes state inside
 * ServerSide.Run, lets time pass with match.Wait, and reads the result from the server's objects.
 * SpecialCounter counts uses where their number matters, and DropGun lays out a weapon to fetch.
 */
using System.Numerics;
using Engine.Navigation;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Flow;
using Protos;

namespace Game.Match.Tests.Bots;

/// <summary>A bot takes over the animal of a player who has left, and fights only with the animal's special.</summary>
public sealed class BotSpecialTests
{
    [Theory]
    [InlineData("lion")]
    [InlineData("buffalo")]
    [InlineData("crocodile")]
    [InlineData("crab")]
    [InlineData("shark")]
    [InlineData("gorilla")]
    [InlineData("eagle")]
    [InlineData("bat")]
    [InlineData("rat")]
    public void A_bot_gets_at_its_target_with_its_special(string animal)
    {
        using var match = Open(animal, opponentAt: 10, out var bot, out var opponent);
        // The wound comes before the reading of health, so only a further loss counts. If it lands
        // in full on 1000 points, before is 750 and the loop goes on until 749 or less is seen.
        match.ServerSide.Run(() => opponent.TakeDamage(opponent.CurrentHealth / 4, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        var before = opponent.CurrentHealth;
        // Health is sampled once a second for at most 25 seconds, and the wait ends with the first
        // loss seen.
        for (var seconds = 0; seconds < 25 && opponent.CurrentHealth >= before; seconds++)
            match.Wait(1);

        Assert.InRange(opponent.CurrentHealth, 0, before - 1);
        Assert.True(bot.Health.IsFullHp);
    }

    /// <summary>Otherwise bots at low trophies, which hardly ever use their special, would chase others unarmed.</summary>
    [Fact]
    public void A_bot_that_hardly_uses_its_special_arms_itself_instead_of_getting_close()
    {
        // The test needs the second weapon slot to be empty after Open, because the loop below
        // ends as soon as something is in it.
        using var match = Open("crocodile", opponentAt: 9, out var bot, out _);
        match.ServerSide.Run(() =>
        {
            // This replaces the profile from Open, whose SpecialProb is 0.5.
            bot.Setup(new BotProfileConfig { DisableAutoAttack = true, SpecialProb = 0.003f, StickerChance = 0, SelectWeaponProb = 1 }, BotStrategy.Simple, []);
            // The gun lies 7 units away on one side and the opponent stands 9 units away on the
            // other, so fetching the gun leads the bot away from its target.
            DropGun(bot.Transform.Position - new Vector3(7, 0, 0));
        });
        for (var seconds = 0; seconds < 12 && !bot.Inventory.HasSkillInSlot(InventorySlotType.SecondWeapon); seconds++)
            match.Wait(1);

        Assert.True(bot.Inventory.HasSkillInSlot(InventorySlotType.SecondWeapon));
    }

    /// <summary>Any shot would end the protection.</summary>
    [Theory]
    [InlineData("turtle")]
    [InlineData("flamingo")]
    public void A_bot_holds_its_fire_as_long_as_its_special_protects_it(string animal)
    {
        using var match = Open(animal, opponentAt: 6, out var bot, out var opponent);
        match.ServerSide.Run(() =>
        {
            // Open turns automatic attacks off. They are needed here, or there would be no fire to
            // hold.
            bot.BotProfile.DisableAutoAttack = false;
            // Multiplying before dividing keeps the integer rounding below one point: 1001 points
            // give 900 damage, and about a tenth of the health is left.
            bot.Health.TakeDamage(bot.Health.CurrentHealth * 9 / 10, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        });
        // Only the longest unbroken stretch of protection counts. With 40 protected ticks, one
        // without and 20 more, current falls back to 0 in between and longest stays 40.
        var (longest, current) = (0, 0);
        for (var ticks = 0; ticks < 160; ticks++)
        {
            match.Wait(0.05);
            // The whole "or" is the condition of the choice. An animal without a
            // QuickImmunityController simply fails the second half, so either kind of protection
            // extends the stretch.
            current = bot.SceneObject.IsImmune || bot.GetComponent<QuickImmunityController>() is { IsSpecialActive: true } ? current + 1 : 0;
            longest = Math.Max(longest, current);
        }

        // At 0.05 seconds a tick this is 1.75 to 4 seconds of the 8 watched. A shot that ended the
        // protection early would leave a shorter stretch.
        Assert.InRange(longest, 35, 80);
        Assert.False(opponent.IsDead());
    }

    [Fact]
    public void A_bot_wants_what_its_own_creatures_are_nearer_to()
    {
        // The opponent is sent to X = -40, far from the bot at X = 20 but still on the ground that
        // Open lays.
        using var match = Open("rat", opponentAt: -60, out var bot, out _);
        match.Wait(8);
        var offered = match.ServerSide.Run(() =>
        {
            var own = bot.Transform.Position;
            // The bot's creatures are players themselves and are recognised by the parent's
            // network id. At least one must exist after the 8 seconds, since rats[0] is read
            // below.
            var rats = Runtime.Current.Scenes.FindAll<PlayerController>().Where(creature => creature.ParentNetId == bot.Player.NetId).ToArray();
            // Bot and creatures are held in place, so the distances measured below still hold
            // while the bot makes up its mind.
            foreach (var animal in (PlayerController[])[bot.Player, .. rats])
                animal.GetComponent<MovementController>()!.LockMovement(LockOrigin.Unknown, -1, int.MaxValue);

            // Other drops are removed, which leaves the new gun as the only one to wish for.
            foreach (var other in Runtime.Current.Scenes.FindAll<DroppableController>())
                other.Unspawn();

            // The gun goes one unit beyond the rat, on the line from the bot through the rat. With
            // the bot at X = 20 and the rat at X = 23 it lies at X = 24, one unit from the rat and
            // four from the bot.
            var rat = rats[0].Transform.Position;
            return DropGun(rat + Vector3.Normalize(rat - own));
        });
        // The predicate itself lets time pass: up to 40 steps of 0.1 seconds, ending at the first
        // one in which the bot wants the gun. A wish that lasts only briefly is therefore enough.
        Assert.Contains(Enumerable.Range(0, 40), _ =>
        {
            match.Wait(0.1);
            return bot.Memory.DesiredWeapon == offered;
        });
    }

    /// <summary>The right skill of the bots is known only after the players have joined.</summary>
    [Fact]
    public void A_bot_that_already_plays_follows_a_new_profile()
    {
        using var match = Open("penguin", opponentAt: 10, out var bot, out _);
        var uses = match.ServerSide.Run(bot.SceneObject.AddComponent<SpecialCounter>);
        match.Wait(12);
        // The old profile has to show at least one use, or the silence demanded later would prove
        // nothing.
        Assert.InRange(uses.Count, 1, 100);

        match.ServerSide.Run(() => bot.Setup(new BotProfileConfig { DisableAutoAttack = true, SpecialProb = 0, StickerChance = 0 }, BotStrategy.Master, []));
        // A use that was already under way when the profile changed can still be counted before
        // the reading is taken.
        match.Wait(1);
        var before = uses.Count;
        match.Wait(10);
        Assert.Equal(before, uses.Count);
    }

    [Fact]
    public void Bots_can_spare_players_their_specials_and_still_use_them_on_each_other()
    {
        using var match = Open("crocodile", opponentAt: 4, out var bot, out var opponent);
        // With SpecialProb at 0 and SpecialAtBotProb at 0.5, the uses counted next must come from
        // the chance that applies to bots.
        match.ServerSide.Run(() => bot.Setup(new BotProfileConfig { DisableAutoAttack = true, SpecialProb = 0, SpecialAtBotProb = 0.5f, StickerChance = 0 }, BotStrategy.Simple, []));
        var uses = match.ServerSide.Run(bot.SceneObject.AddComponent<SpecialCounter>);
        match.Wait(10);
        Assert.InRange(uses.Count, 1, 100);

        // Without its controller the opponent no longer counts as a bot, though its animal stays
        // in the match as a target.
        match.ServerSide.Run(opponent.GetComponent<PlayerBotController>()!.DestroyNow);
        match.Wait(1);
        var before = uses.Count;
        // The wait is much longer than the 10 seconds that were enough for a use before, so that a
        // lack of uses is unlikely to be chance.
        match.Wait(25);
        Assert.Equal(before, uses.Count);
    }

    /// <summary>Developers use dummies to look at weapons.</summary>
    [Fact]
    public void A_dummy_fires_each_weapon_in_each_rarity()
    {
        using var match = Open("lion", opponentAt: 3, out var bot, out var opponent);
        // The inventory is fetched while the bot still exists. It belongs to the animal and
        // carries the dummy after the bot's controller is destroyed.
        var inventory = bot.GetComponent<GameInventoryController>()!;
        match.ServerSide.Run(() =>
        {
            bot.DestroyNow();
            opponent.GetComponent<PlayerBotController>()!.DestroyNow();
            // The target has to outlive 12 seconds of fire, as its health is read on every tick.
            opponent.CantDie = true;
            var dummy = inventory.AddComponent<DummyBotController>();
            dummy.StartDebugBehaviour(0.4f, useWeapons: true, opponent.Transform.Position);
        });
        // A pair that is held again adds nothing to the set, so the count at the end is one of
        // different combinations of category and rarity.
        HashSet<(SkillCategory, SkillRarity)> held = [];
        var wounds = 0;
        for (var (tick, health) = (0, opponent.CurrentHealth); tick < 240; tick++)
        {
            match.Wait(0.05);
            held.UnionWith(inventory.WeaponSkills.Where(static weapon => weapon.Skill != null).Select(static weapon => (weapon.Skill!.Category, weapon.Skill.Rarity)));
            // This counts ticks with a loss of health, not hits: two hits within one tick add one.
            wounds += opponent.CurrentHealth < health ? 1 : 0;
            health = opponent.CurrentHealth;
        }

        Assert.Equal(15, held.Count);
        Assert.True(wounds > 5, $"{wounds}");
    }

    /// <summary>
    /// Must be called inside ServerSide.Run, as both callers do. The gun has its skill profile
    /// before it is spawned, and it is returned so that a caller can compare it with what the bot
    /// wants.
    /// </summary>
    private static DroppableController DropGun(Vector3 place)
    {
        var gun = GameCore.Instance!.SceneObjectFactory.Instantiate<DroppableController>(place, Quaternion.Identity);
        gun.SetSkillProfile(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Gun).GetSkillProfile(SkillRarity.Epic)!, DropOrigin.Death, 0);
        ServerSpawnController.SpawnObject(gun.SceneObject);
        return gun;
    }

    /// <summary>
    /// The opponent's offset is signed and counts from the bot at X = 20: 10 puts it at X = 30.
    /// Values from -80 to 40 keep it on the ground. The caller owns the returned match and has to
    /// dispose of it.
    /// </summary>
    private static OpenMatch Open(string animal, float opponentAt, out PlayerBotController bot, out HealthController opponent)
    {
        var match = OpenMatch.Dedicated(animals: ["frog", animal]);
        match.Characters["ann"] = animal;
        match.Join("ann").Leave();
        match.Wait(1);
        var players = match.Referee.PlayersCollection;
        // This relies on the player's animal staying in the pool after she has left.
        var own = players.RealPlayersPool.Players.First();
        var other = players.BotsInGame[0];
        // The first bot is kept as the opponent. The others and the guards would fight or draw the
        // bot away.
        match.Kill([.. players.BotsInGame.Skip(1), .. players.GuardsInGame]);
        bot = match.ServerSide.Run(() =>
        {
            // A flat square of 120 by 120 units replaces the navigation mesh, so no obstacle of
            // the map comes between the two.
            var ground = new NavigationMeshBuilder { AgentRadius = 0.4f };
            ground.AddGround(new Vector2(-60), new Vector2(60));
            Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();
            foreach (var weapon in Runtime.Current.Scenes.FindAll<DroppableController>())
                weapon.Unspawn();

            own.GetComponent<MovementController>()!.SyncWarp(new Vector3(20, 0, 30));
            other.GetComponent<MovementController>()!.SyncWarp(new Vector3(20 + opponentAt, 0, 30));
            // The factory adds the controller that is fetched on the next line, so this has to
            // come first. The Setup that follows then replaces the profile with one whose chances
            // the tests know.
            new BotControllerFactory(GameCore.Instance!.CurrentRuleset.BotsConfigObject!).InjectBotController(own, BotStrategy.Master, []);
            var mind = own.GetComponent<PlayerBotController>()!;
            mind.Setup(new BotProfileConfig { DisableAutoAttack = true, SpecialProb = 0.5f, StickerChance = 0 }, BotStrategy.Master, []);

            // A bot without weapons would look for some first.
            foreach (var weapon in (string[])["Bow", "Spear"])
                mind.Inventory.AddSkill(Runtime.Current.Get<AssetDatabase>().Load<SkillObject>(weapon)!.GetSkillProfile(SkillRarity.Uncommon)!, out var _);

            return mind;
        });
        opponent = other.GetComponent<HealthController>()!;
        return match;
    }
}

internal sealed partial class SpecialCounter : GameBehaviour, ISpecialServer
{
    /// <summary>
    /// Nothing sets this back, so tests compare it with an earlier reading.
    /// </summary>
    public int Count { get; private set; }

    public void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill) => Count++;
}
