/*
 * Plays whole matches to check what worn items, weapon upgrades, titles and bots' loadouts do,
 * from the profile a player joins with to the state seen on the server and on clients. Entries in
 * Match.Profiles and Match.Characters are made before the join that is to use them, and waits let
 * the match move on before results are read. ann.Do gives input as a player would, while Do(ann,
 * ...) works on the player object directly. Bob is the usual victim or onlooker, and HarmBy turns
 * one hit on him into a number that attackers can be compared by.
 */
using System.Numerics;
using Engine.Physics;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Stickers;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;
using Protos;

namespace Game.Match.Tests.Items;

/// <summary>The effects of worn items, from the player's profile to what other clients show.</summary>
public sealed class ItemMatchTests : ItemMatch
{
    [Fact]
    public void Bombs_burst_into_others_and_leave_fire()
    {
        // Two items are worn at once, because the test wants both effects of one throw: more bombs
        // than the one thrown, and fire where they go off.
        var ann = Join("cluster_bomb", "bomb_fuel");
        Give(ann, SkillCategory.Bomb);
        Match.Wait(5);
        ann.Do(static input => input.ShootInput(new Vector2(0, 0.5f), InventorySlotType.ThirdWeapon, canceled: false));
        var (bombs, fires) = (0, 0);
        // Bombs and fires come and go at different moments, so no single look could count them
        // all. 60 looks at 0.05 seconds each cover three seconds, and Math.Max keeps the highest
        // number seen at one time.
        for (var i = 0; i < 60; i++)
        {
            Match.Wait(0.05);
            bombs = Math.Max(bombs, CountSeen<TimeBombInflictDamageController>());
            fires = Math.Max(fires, CountSeen<BombFireAreaController>());
        }

        Assert.Equal((4, 4), (bombs, fires)); // the first bomb stays until it has disappeared on all clients
    }

    [Fact]
    public void All_items_work_together_on_every_side()
    {
        // The keys are read from the local game configuration, so an item added there is tested
        // without a change here.
        var all = Match.ServerSide.Run(static () => LocalMetagameConfigClient.GetLocalGameConfig().ConfigItems.Items.Select(static item => item.Key).ToArray());
        var ann = Join(all);
        Match.Wait(3);
        Assert.All([Match.ServerSide, ann.Side, Bob.Side], side =>
        {
            var worn = side.Run(() => side.Find(ann.Own!).GetComponents<BaseItemController>());
            var abilities = side.Run(static () => GameCore.Config.Find<ItemConfig>()!.ItemSkillObjects);
            // An item shows itself either as a controller on the wearer or as a skill object in
            // the configuration, so the two counts together must give the number of keys. A key
            // that yields neither makes the sum too small, on whichever side it is lost.
            Assert.Equal(all.Length, worn.Length + abilities.Count);
        });
    }

    [Fact]
    public void A_vest_saves_its_wearer_once()
    {
        var ann = Join("defibrillator_vest");
        Do(ann, Kill);
        Match.Wait(1);
        Do(ann, Kill);
        // The second blow falls one second after the first, while the rescue is still going on,
        // and must leave exactly 1 health. The steep rise checked a second later shows that the
        // rescue was not broken off by it.
        Assert.Equal(1, Health(ann).CurrentHealth);
        Match.Wait(1);
        Assert.True(Health(ann).CurrentHealth > 1000);
        // Both clients must agree that she lives, since a rescue known to the server alone would
        // leave a dead body on the screens.
        Assert.All([ann.Side, Bob.Side], side => Assert.False(side.Run(() => side.Find(ann.Own!).GetComponent<HealthController>()!.IsDead())));
        Do(ann, static player => Assert.False(player.GetComponent<MovementController>()!.IsLocked));
        Match.Wait(3);
        Do(ann, Kill);
        // The vest is used up by now, so the third blow must end in IsReallyDead and not in
        // another rescue.
        Assert.True(Health(ann).IsReallyDead());
    }

    [Theory]
    [InlineData("electric_gauntlets")]
    [InlineData("megaphone")]
    [InlineData("pheromone")]
    public void An_item_helps_with_the_special(string item)
    {
        var ann = Join(item);
        // The pheromone gets 20 seconds before the special is used, as in the test of lured
        // players below; the other two items get five.
        Match.Wait(item == "pheromone" ? 20 : 5);
        Do(ann, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, 0)));
        // Bob stands at x = 8, two units from Ann at x = 10. The megaphone row relies on this: a
        // Bob who is found below x = 6 has been driven at least two units further away from her.
        Do(Bob, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(8, 0, 0)));
        Match.Wait(0.5);
        // Taken after the warps and right before the special, so that a loss counted for the
        // gauntlets comes from what follows.
        var health = Health(Bob).CurrentHealth;
        ann.Do(static input => input.SpecialInputDown(Vector2.UnitY * 0.4f));
        Match.Wait(0.8);
        var enemy = Server(Bob);
        // Each item has its own proof: lost health, a changed place, or locked movement together
        // with a locked inventory. All are read 0.8 seconds after the input, while the pheromone
        // still holds its victim.
        Assert.True(Match.ServerSide.Run(() => item switch
        {
            "electric_gauntlets" => Health(Bob).CurrentHealth < health,
            "megaphone" => enemy.Transform.Position.X < 6,
            _ => enemy.GetComponent<MovementController>()!.IsLocked && enemy.GetComponent<GameInventoryController>()!.IsInventoryLocked,
        }));
        Match.Wait(4);
        // Checked for all three items, but it matters most for the pheromone, whose lock must have
        // ended by itself 4.8 seconds after the input.
        Assert.False(Match.ServerSide.Run(() => enemy.GetComponent<MovementController>()!.IsLocked));
    }

    /// <summary>A perfume works for two seconds, and holds each victim for most of them.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_was_lured_is_free_after_the_wearer_has_gone(bool isDead)
    {
        var (ann, carl) = (Join("pheromone"), Match.Join("carl"));
        Match.Wait(20);
        Place(Bob, 8);
        Place(carl, -8);
        Match.Wait(2);
        // The diary hangs on Bob's copy in Carl's client. It therefore records what an onlooker is
        // shown of the effect, and not what the server knows.
        var seen = carl.Side.Run(() => carl.Side.Find(Bob.Own!).AddComponent<SpecialDiary>()).Entries;
        ann.Do(static input => input.SpecialInputDown(Vector2.UnitY * 0.4f));
        // 0.8 seconds is less than the two seconds of the perfume, so the wearer dies or leaves
        // while it still works. The four seconds further down then reach well past its end.
        Match.Wait(0.8);
        if (isDead)
            Do(ann, Kill);
        else
            Place(ann, 24); // out of Carl's sight

        Match.Wait(4);
        // The whole list is compared, so a missing end, a second start or a wrong order fails.
        // Entries on other effects are filtered out first.
        Assert.Equal(["effect +PheromoneTarget", "effect -PheromoneTarget"], seen.Where(static entry => entry.EndsWith("PheromoneTarget", StringComparison.Ordinal)));

        void Place(Visitor player, float x) => Do(player, own => own.GetComponent<MovementController>()!.SyncWarp(new Vector3(x, 0, 0)));
    }

    /// <summary>Echidnas return a part of each damage, so the wearer can die by the lightning's own hit.</summary>
    [Fact]
    public void Lightning_strikes_once_when_it_kills_its_wearer_too()
    {
        var ann = Join("electric_gauntlets");
        Match.Wait(5);
        Do(Bob, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(12, 0, 0)));
        var strikes = 0;
        // The handler runs inside the damage that Bob takes, so Ann dies while her own strike is
        // still being dealt. This plays the part of the returned damage without needing an echidna
        // in the match.
        Match.ServerSide.Run(() => Health(Bob).OnTookDamage += (_, _, origin) =>
        {
            // The origin is tested first, so strikes counts lightning alone. The first strike
            // finds 0 and kills Ann; a second one would find 1, kill nobody and still be counted,
            // which the last assertion would notice.
            if (origin == ChangeHealthOrigin.DamageElectricGauntlets && strikes++ == 0)
                Kill(Server(ann));
        });
        ann.Do(static input => input.SpecialInputDown(Vector2.UnitY * -0.4f));
        Assert.True(Soon(() => Match.ServerSide.Run(() => Health(ann).IsDead())));
        // Another second gives an unwanted second strike time to arrive before the count is read.
        Match.Wait(1);
        Assert.Equal(1, strikes);
    }

    [Fact]
    public void A_clown_makes_enemies_laugh_and_stumble()
    {
        var ann = Join("clown_nose");
        Match.Wait(5);
        // ToArray attaches the two recorders now, before the sticker is shown. Left as a lazy
        // query, it would add new and empty recorders at each later enumeration, and these would
        // have missed the answer.
        var bobs = new[] { ann.Side, Bob.Side }.Select(side => side.Run(() => side.Find(Bob.Own!).AddComponent<Laughter>())).ToArray();
        ann.Do(static input => input.StickerInput("clown_nose"));
        Assert.True(Soon(() => Has(Bob, "SlowDownStatusBehaviour")));
        Assert.True(Soon(() => bobs.All(static bob => bob.Stickers.SequenceEqual(["clown_nose_answer"]))));
        // The first slow-down has to end within this time, or the check below would find it and
        // take it for a second one.
        Match.Wait(2);
        ann.Do(static input => input.StickerInput("clown_nose"));
        Assert.False(Soon(() => Has(Bob, "SlowDownStatusBehaviour"))); // the item is not ready again yet
    }

    [Fact]
    public void Some_items_heal_who_rests_or_was_hit()
    {
        var ann = Join("bandage", "happy_treats", "lunch_box");
        // One of the three items raises the maximum, so this is checked before damage and healing
        // come into play.
        Assert.True(Health(ann).MaxHealth > Health(ann).InitialMaxHealth);
        Match.Wait(9);
        Do(ann, static player => player.GetComponent<HealthController>()!.TakeDamage(1000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        // Read back after the hit instead of being computed from the 1000, so the comparisons
        // below hold whatever part of the damage got through.
        var hurt = Health(ann).CurrentHealth;
        Match.Wait(1.8);
        var bandaged = Health(ann).CurrentHealth;
        Assert.True(bandaged > hurt);
        Match.Wait(4);
        Assert.True(Health(ann).CurrentHealth > bandaged + 350); // more than the bandage alone gives
    }

    /// <summary>The item is an ability graph. The wearer's hits start it, after its cooldown.</summary>
    [Fact]
    public void A_scythe_cuts_health_away_for_good()
    {
        var ann = Join("sharp_scythe");
        Match.Wait(5);
        var whole = Health(Bob).MaxHealth;
        // The first hit comes after the cooldown and must take between 5 and 15 percent of the
        // maximum: a Bob with 6000 would keep 5100 to 5700. The second follows half a second later
        // and must change nothing, and after 16 more seconds the third must cut again.
        Hit();
        var cut = Health(Bob).MaxHealth;
        Assert.InRange(cut, whole * 0.85f, whole * 0.95f);
        // The owner's client needs the same maximum as the server, or his health bar would be
        // drawn against a wrong total.
        Assert.Equal(cut, Bob.Side.Run(() => Bob.Own!.GetComponent<HealthController>()!.MaxHealth));
        Hit();
        Assert.Equal(cut, Health(Bob).MaxHealth);
        Match.Wait(16);
        Hit();
        Assert.True(Health(Bob).MaxHealth < cut);

        void Hit()
        {
            // Ann is passed as the attacker because hits by the wearer start the graph. Dealing
            // the damage directly spares the test an aimed shot that could miss.
            Do(Bob, bob => bob.GetComponent<HealthController>()!.TakeDamage(100, Server(ann).SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
            Match.Wait(0.5);
        }
    }

    /// <summary>The wearer grows with each kill, until the wearer dies.</summary>
    [Fact]
    public void Muscles_grow_with_each_kill()
    {
        var ann = Join("inflatable_muscles");
        // Strength pairs the collider's radius with what Ann's modifiers make of 1000 damage, so
        // growth in body and in force can be compared before and after the kill.
        var (size, damage) = Strength();
        // The kill is only reported to the item. Bob stays alive, and his client can still be
        // asked about Ann's size.
        Do(ann, player => player.GetComponent<ItemKillBoostController>()!.KillPlayer(Server(Bob).SceneObject, otherOnRedzone: false));
        Match.Wait(0.5);
        Assert.All(new[] { Match.ServerSide, ann.Side, Bob.Side }, side => Assert.True(side.Run(() => side.Find(ann.Own!).GetComponent<CapsuleCollider>()!.Radius) > size));
        Assert.True(Strength().Damage > damage);
        var cy = Match.Join("cy");
        Assert.True(Soon(() => cy.Side.Run(() => cy.Side.Find(ann.Own!).GetComponent<CapsuleCollider>()!.Radius) > size)); // also for players who join later

        (float Size, int Damage) Strength() => Match.ServerSide.Run(() => (Server(ann).GetComponent<CapsuleCollider>()!.Radius, Server(ann).GetComponent<DamageController>()!.ApplyAttackModifier(1000)));
    }

    /// <summary>A player beside the spear's way is pushed aside without damage.</summary>
    [Fact]
    public void A_spear_carries_the_wind_with_it()
    {
        var ann = Join("spear_wind");
        Give(ann, SkillCategory.Spear);
        Match.Wait(5);
        Do(ann, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 0)));
        // Bob stands 2.2 units beside the line of the throw and 4.5 units ahead of Ann, near
        // enough for the wind but out of the way of the spear itself.
        Do(Bob, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(42.2f, 0, 4.5f)));
        Match.Wait(0.5);
        var (place, health) = (Server(Bob).Transform.Position, Health(Bob).CurrentHealth);
        ann.Do(static input => input.ShootInput(Vector2.UnitY, InventorySlotType.SecondWeapon, canceled: false));
        Match.Wait(2);
        Assert.Equal(health, Health(Bob).CurrentHealth);
        // From x = 42.2 Bob must end between 42.7 and 52.2. The lower bound rules out mere jitter,
        // the upper one a push out of all proportion, and the three sides must each show it.
        Assert.All([Match.ServerSide, ann.Side, Bob.Side], side => Assert.InRange(side.Run(() => side.Find(Bob.Own!).Transform.Position.X), place.X + 0.5f, place.X + 10));
    }

    /// <summary>A revival without the item takes longer than this test waits.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_defibrillator_brings_a_team_mate_back_at_once(bool isWorn)
    {
        // The test opens its own match in trio mode, because it needs a team mate who can fall and
        // be helped up.
        using var match = OpenMatch.Dedicated(gameMode: "trio");
        // The control case wears a bandage, so both cases have one item of level 10 and differ
        // only in which it is.
        match.Profiles["ann"] = new GetPlayerProfileAnswer { Items = new PlayerProfileItems { Items = { new PlayerProfileItem { Key = isWorn ? "instant_revive" : "bandage", Level = 10 } } } };
        var ann = match.Join("ann");
        match.Wait(6);
        var helper = match.ServerSide.Find(ann.Own!);
        var fallen = match.Referee.PlayersCollection.BotsInGame.First(bot => match.Referee.TeamManager.IsSameTeam(helper.NetId, bot.GetComponent<PlayerController>()!.NetId, strongOnly: true));
        var health = fallen.GetComponent<HealthController>()!;
        match.Kill([fallen]);
        // This has to hold before the helper comes: a bot that was dead at once could not be
        // revived, and the test would prove nothing.
        Assert.True(health.IsOnGround);
        match.ServerSide.Run(() => helper.GetComponent<MovementController>()!.SyncWarp(fallen.Transform.Position + new Vector3(0.9f, 0, 0)));
        match.Wait(2.5);
        // The first value must follow isWorn, the second must be false in both cases. Without the
        // item the bot is thus still lying on the ground, and has not died in the meantime.
        Assert.Equal((isWorn, false), (!health.IsOnGround, health.IsReallyDead()));
    }

    [Fact]
    public void Bots_wear_what_the_metagame_gives_them()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 4);
        // The answer is registered before anyone joins, so it is ready when the match asks for its
        // bots. The lobby takes four seconds and the wait below five, so the bots are looked for
        // after it has closed.
        match.Cluster.Answers["metagame.botRemote.getBots"] = static _ => new GetPersistentBotsAnswer
        {
            Code = "QOR-200",
            Bots =
            {
                new PersistentBot
                {
                    // A bot's item is given by number, not by key as in a player's profile. Number
                    // 0 has to come out as the ItemBonusHealthController that is looked for below.
                    Id = "bea", Name = "Bea", CharId = "cat", Strategy = BotStrategy.Master, ProfileCharacterUpgrade = new ProfileCharacterUpgrade(),
                    Items = new BotProfileItems { Items = { new BotProfileItem { Id = 0, Level = 10 } } },
                },
            },
        };
        var ann = match.Join("ann");
        match.Wait(5);
        Assert.All([match.ServerSide, ann.Side], static side =>
        {
            // Single fails when no bot bears the name and also when two do, so a bot that was
            // entered twice is noticed as well.
            var bea = side.Run(static () => Runtime.Current.Scenes.FindAll<PlayerController>().Single(static player => player.Profile?.Name == "Bea"));
            Assert.True(side.Run(() => bea.GetComponent<ItemBonusHealthController>().Exists()));
            Assert.Equal(1, bea.Profile!.LoadoutSize);
        });
    }

    /// <summary>A dropped weapon keeps the upgrades of its last owner, which must not be applied to it again.</summary>
    [Fact]
    public void Upgrades_count_once_however_often_a_weapon_is_taken_up()
    {
        string[] attributes = ["range", "projectile_velocity", "cooldown", "knockback", "radius", "start_delay"];
        Match.Characters["ann"] = "cat";
        // Each of the three weapons gets one point in each attribute listed above, so an upgrade
        // applied a second time would show in the data of the weapon.
        Match.Profiles["ann"] = new GetPlayerProfileAnswer
        {
            CharacterUpgrade = new ProfileCharacterUpgrade { Weapon1 = Upgrade("bow_focus_shot"), Weapon2 = Upgrade("spear_thrust"), Weapon3 = Upgrade("bomb_long_throw") },
        };
        var ann = Match.Join("ann");
        SkillCategory[] weapons = [SkillCategory.Bow, SkillCategory.Spear, SkillCategory.Bomb];
        Assert.All(weapons, weapon => Do(ann, player =>
        {
            var inventory = player.GetComponent<GameInventoryController>()!;
            Assert.True(inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(weapon).GetSkillProfile(SkillRarity.Uncommon)!, out _));
            var first = inventory.GetAnySkillProfile(weapon)!.Value.Skill.GetProfileData().Data;
            // A new profile made from the data of the held weapon stands for picking up one's own
            // dropped weapon. Its data already contain the upgrades, so after this second AddSkill
            // the inventory must hold the same values as after the first.
            Assert.True(inventory.AddSkill(new SkillProfile(inventory.GetAnySkillProfile(weapon)!.Value.Skill.GetProfileData()), out _));
            Assert.Equal(first, inventory.GetAnySkillProfile(weapon)!.Value.Skill.GetProfileData().Data);
        }));

        ProfileWeaponUpgrade Upgrade(string weapon) => new()
        {
            WeaponId = weapon,
            Attributes = { attributes.Select(static name => new ProfileWeaponAttribute { AttributeName = name, CurrentPoints = 1, MaxPoints = 5, Progression = { 1.2f } }) },
        };
    }

    [Fact]
    public void Who_bears_a_title_hits_less_hard()
    {
        Match.Profiles["cal"] = new GetPlayerProfileAnswer { PrestigeTitle = PrestigeTitle.GrandMaster2 };
        var (ann, cal) = (Match.Join("ann"), Match.Join("cal"));
        Match.Wait(6);
        // The titled player must do some harm, yet at least one point less than Ann. If her hit
        // took 500, his would have to take 1 to 499.
        Assert.InRange(HarmBy(cal), 1, HarmBy(ann) - 1);
    }

    [Fact]
    public void A_match_keeps_what_the_upgrade_tree_promises()
    {
        // The account rules work with the configuration that the server side loads, so the upgrade
        // that is bought and the match that applies it go by the same numbers.
        var account = new PlayerAccount(new MetagameConfigCollection(Match.ServerSide.Run(static () => LocalMetagameConfigClient.GetLocalGameConfig()), now: 0));
        CharacterRules.Earn(account, "cat", 0);
        CharacterRules.Select(account, "cat");
        // Both visitors are described from one account, so the order matters: Ann enters before
        // the purchase and Cal after it. Entering her later would give both of them the upgrade.
        var usual = Enter("ann");
        UpgradeRules.Buy(account, "cat", "1.1", now: 0, new Chance());
        var better = Enter("cal");
        Match.Wait(6);
        // Ann must do exactly 500, and Cal what ConvertValue makes of 500 for one level of growth.
        // The expected value is taken from the game's own formula, so a change of the growth rate
        // does not break the test.
        Assert.Equal((500, CharacterObject.ConvertValue(500, CharacterObject.GrowthByLevel, 1)), (HarmBy(usual), HarmBy(better)));

        Visitor Enter(string name)
        {
            var profile = new GetPlayerProfileAnswer();
            // The profile is filled from the account as it is at this moment, then stored under
            // the name together with the character before the visitor joins.
            MatchProfileRules.Describe(account, profile, new DataGameMode());
            (Match.Characters[name], Match.Profiles[name]) = ("cat", profile.Clone());
            return Match.Join(name);
        }
    }

    [Fact]
    public void Upgraded_weapons_are_better_in_their_owners_hands()
    {
        var usual = RangeOfBow(0);
        Assert.True(RangeOfBow(5) > usual);

        float RangeOfBow(uint points)
        {
            var name = $"ann{points}";
            // Only the points differ between the two calls: 0 of 5 is the plain bow, 5 of 5 has
            // gone through the whole progression. The points are part of the name too, so each
            // visitor gets a profile of their own.
            var range = new ProfileWeaponAttribute { AttributeName = "range", CurrentPoints = points, MaxPoints = 5, Progression = { 1.1f, 1.2f, 1.3f, 1.4f, 1.5f } };
            Match.Characters[name] = "cat";
            Match.Profiles[name] = new GetPlayerProfileAnswer { CharacterUpgrade = new ProfileCharacterUpgrade { Weapon1 = new ProfileWeaponUpgrade { WeaponId = "bow_focus_shot", Attributes = { range } } } };
            var ann = Match.Join(name);
            Give(ann, SkillCategory.Bow);
            Match.Wait(0.5);
            // The range is read from the owner's client and not from the server, so the upgraded
            // value must also have reached the player who aims with it.
            return ann.Side.Run(() => ann.Own!.GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.FirstWeapon)!.SkillData.Get<float>(NetworkDataType.Range));
        }
    }

    /// <summary>
    /// The result is the health that Bob really loses, after the attacker's modifiers have worked
    /// on the 500. Each call measures its own loss, so earlier hits do not distort it, but they do
    /// add up on Bob.
    /// </summary>
    private int HarmBy(Visitor attacker)
    {
        var before = Health(Bob).CurrentHealth;
        Do(Bob, bob => bob.GetComponent<HealthController>()!.TakeDamage(500, Server(attacker).SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        return before - Health(Bob).CurrentHealth;
    }

    /// <summary>
    /// The fixed seed makes the draws of a purchase the same in each run.
    /// </summary>
    private sealed class Chance() : Random(1);

    /// <summary>
    /// Put on a player's copy in a client, it is found through ISticker and notes the stickers
    /// shown there in their order. Repeats are kept, so a sticker shown twice can be told from one.
    /// </summary>
    private sealed class Laughter : Component, ISticker
    {
        public List<string> Stickers { get; } = [];

        public void ShowSticker(string stickerType, short stickerDuration) => Stickers.Add(stickerType);
    }
}
