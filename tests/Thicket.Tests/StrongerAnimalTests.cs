/*
 * Checks that what a player buys or equips at home reaches his next match and outlives a restart
 * of his program. Each test changes the account through screens or through the metagame clients,
 * then reads it back from the account, from the shown weapon lines or from the player's controller
 * in a match. Redeem supplies rewards by a gift code where a test needs them. Strike builds on
 * Play, which enters a match, runs a callback there and comes home. Code that touches the
 * runtime's services directly does so inside Runtime.Enter or a Wait callback.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Players;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Metagame.Characters;
using Game.Metagame.Connection;
using Game.Metagame.Inbox;
using Game.Metagame.Items;
using Game.Metagame.Players;
using Game.Metagame.Stickers;
using Game.Screens.Characters;
using Game.Screens.Hud;
using Game.Screens.Results;
using Game.Screens.Upgrades;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Tests;

/// <summary>Players upgrade their animals at home, and play with them in the next match.</summary>
public sealed partial class StrongerAnimalTests : AccountsTest
{
    [Dependency] private static partial IRedeemCodes Codes { get; }

    [Fact]
    public void A_weapon_that_was_made_better_hurts_more_in_matches_also_after_a_restart()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        // The first strike is taken before anything is bought, so it is the baseline for the ratio
        // checked below.
        var before = Strike(ann);
        var animal = ann.Account.Inventory.Data.SelectedCharId;
        ann.Open<CharacterStatsSideBarViewController>(new CharacterDetails(animal, CharSideBarButton.Upgrades));
        ann.Click<MiniLevelView>(static node => node.Level is { Config.Level: "1.1" });
        ann.Click<PriceButton>(static _ => true);
        // The clicks only start the purchase. The test goes on when the account itself shows one
        // damage step on the first weapon.
        ann.Until(() => UpgradeRules.Get(ann.Account, animal).Weapon1.Damage == 1);
        ann.Wait(5);
        ann.GoBack();
        ann.WaitForHome();
        // One damage step must add about 12 percent. With a baseline of 300, the second hit has to
        // fall between 333 and 339, which leaves room for rounding to whole health points.
        Assert.InRange(Strike(ann), before * 1.11f, before * 1.13f);

        ann.Restart();
        Assert.Equal(1u, UpgradeRules.Get(ann.Account, animal).Weapon1.Damage);
    }

    [Fact]
    public void Everybody_sees_what_an_animal_wears_and_which_stickers_it_has()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var animal = ann.Account.Inventory.Data.SelectedCharId;
        var sticker = $"{animal}_skin0_type0";
        // With three dollar signs, only triple braces insert a value, so the single braces stay as
        // JSON. Both rewards must be claimed before the skin and the sticker can be put on below.
        Redeem(ann, $$$"""{"category": "skin", "type": "{{{animal}}}", "amount": 1}""", $$$"""{"category": "sticker", "type": "{{{sticker}}}", "amount": 1}""");
        ann.Wait(() => ann.Runtime.Get<MetagameInventoryClient>().ChangeCharacterActiveSkin(animal, 1));
        ann.Wait(() => ann.Runtime.Get<MetagameStickerClient>().SwapStickers(animal, "default_type1", sticker));

        // The restart comes before the match, so the match can only show what was kept beyond the
        // running program.
        ann.Restart();
        var (skin, stickers) = Play(ann, static own => (own.Profile!.SkinId, own.Profile.StickerDeck));
        Assert.Equal(1u, skin);
        // The swap replaces "default_type1" in its own place: the new sticker comes second, and
        // its neighbours keep their positions.
        Assert.Equal(["default_type0", sticker, "default_type2"], stickers);
    }

    [Fact]
    public void An_animal_that_its_player_has_fallen_for_becomes_his_own_and_stays_so()
    {
        const string favourite = "koala";
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Redeem(ann, $$$"""{"category": "character", "type": "{{{favourite}}}", "amount": 60}""", """{"category": "currency", "type": "soft", "amount": 2000}""");
        ann.Wait(() => ann.Runtime.Get<MetagamePlayerClient>().ChangePlayerChar(favourite));
        var animals = ann.Runtime.Get<MetagameInventoryClient>();
        // Thirteen levels are bought in ascending order, and each request finishes before the next
        // one starts.
        foreach (var level in (string[])["1.1", "1.2", "1.3", "2.0", "2.1", "2.2", "2.3", "2.4", "2.5", "3.0", "3.1", "3.2", "3.3"])
            ann.Wait(() => animals.UpgradeCharacterLevel(favourite, ann.Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(level)!));

        // Single also checks the outcome of the upgrades: it throws if the account holds no item
        // for this animal, or more than one.
        var item = ann.Account.Items.Data.Items.Single(static item => item.BelongsTo == favourite).Key;
        ann.Wait(() => ann.Runtime.Get<MetagameItemClient>().SwapLoadoutItem(favourite, "", item, favourite));
        var before = Describe(ann, favourite);
        var weapon = UpgradeRules.Get(ann.Account, favourite).Weapon1;
        using (ann.Runtime.Enter())
        {
            // One point goes to each of two attributes. ToArray copies the keys first, so the loop
            // does not depend on a collection that the increases might change. UpdateWeaponPoints
            // follows once, after both increases in the cache.
            foreach (var attribute in weapon.Skills.Keys.Take(2).ToArray())
                Assert.True(ann.Runtime.Get<MetagameInventoryCache>().IncreaseWeaponAttribute(favourite, weapon.WeaponId, attribute));

            animals.UpdateWeaponPoints();
        }

        var after = Describe(ann, favourite);
        // Except keeps the old lines that no longer occur. If "A 1, B 2, C 3" becomes "A 1, B 3, C
        // 4", two are left, so each point must have changed a line of its own.
        Assert.Equal(2, before.Except(after).Count());

        ann.Restart();
        Assert.Equal(after, Describe(ann, favourite));
        // The points are added up over all attributes of the first weapon, so the two single
        // points from above must arrive in the match as 2.
        var (animal, items, points) = Play(ann, static own => (own.Profile!.CharacterKey, own.Profile.Items.Items.Select(static item => item.Key).ToArray(), own.Profile.CharacterUpgrade.Weapon1.Attributes.Sum(static attribute => (int)attribute.CurrentPoints)));
        Assert.Equal((favourite, 2), (animal, points));
        Assert.Equal([item], items);
    }

    /// <summary>The request may or may not have reached the server before the connection was lost.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(4)]
    public void Whoever_loses_the_connection_while_he_buys_has_the_upgrade_or_still_his_gold(int frames)
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var animal = ann.Account.Inventory.Data.SelectedCharId;
        var animals = ann.Runtime.Get<MetagameInventoryClient>();
        // Level 1.1 is bought first and in peace, so that the gold noted next differs from the
        // final amount by the price of 1.2 alone.
        ann.Wait(() => animals.UpgradeCharacterLevel(animal, Find("1.1")));
        var gold = ann.Account.Wallet.Gold;
        Task purchase;
        // The task is kept and not waited for, because the connection has to break while the
        // purchase may still be under way.
        using (ann.Runtime.Enter())
            purchase = animals.UpgradeCharacterLevel(animal, Find("1.2"));

        // Turns frames into seconds at 60 a second: 0 cuts the connection at once, 4 after about
        // 0.07 seconds.
        ann.Wait(frames / 60.0);
        using (ann.Runtime.Enter())
            ann.Runtime.Get<IMetagameClient>().ForceDisconnect();

        ann.Click<PrimaryButton>(static button => button.IsInteractable && button.GetComponentInParent<GenericPopupView>().Exists());
        // Level and gold must agree after the reconnection. With 500 gold before, 480 is right if
        // 1.2 was reached and 500 if it was not; any other pair keeps the test waiting.
        ann.Until(() => ann.Runtime.Get<IMetagameClient>().IsConnected && ann.Account.Wallet.Gold == (HasIt() ? gold - 20 : gold));
        // The purchase may have succeeded or failed, but it must not hang; IsCompleted is true for
        // both.
        Assert.True(purchase.IsCompleted);
        // A lost purchase is repeated, so both outcomes meet in one state: 1.2 reached and 20 gold
        // paid exactly once.
        if (!HasIt())
            ann.Wait(() => animals.UpgradeCharacterLevel(animal, Find("1.2")));

        ann.Restart();
        Assert.Equal((true, gold - 20), (HasIt(), ann.Account.Wallet.Gold));

        bool HasIt() => UpgradeRules.Get(ann.Account, animal).Upgrades.LevelsReached.Contains("1.2");
        ConfigCharUpgradeLevel Find(string level) => ann.Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(level)!;
    }

    /// <summary>The lines that the screens show about an animal's first weapon.</summary>
    private static string[] Describe(PlayerProgram player, string animal)
    {
        // ShownCharacter is given only the animal, so the entered runtime is what ties it to this
        // player. The lines are collected into an array before the runtime is left.
        using var _ = player.Runtime.Enter();
        return [.. new ShownCharacter(animal).Weapons[0].Describe(SkillRarity.Legendary).Select(static line => $"{line.Name} {line.Value}")];
    }

    /// <summary>
    /// Writes the one code GIFTS with all rewards over the previous codes.json, redeems it and
    /// claims the first entry in the mailbox. The mailbox must be empty beforehand, or the wait
    /// would end at once and an older entry would be claimed.
    /// </summary>
    private void Redeem(PlayerProgram player, params string[] rewards)
    {
        File.WriteAllText(Path.Combine(Folder, "codes.json"), $$$"""{"GIFTS": {"rewards": [{{{string.Join(", ", rewards)}}}]}}""");
        player.Wait(static () => Codes.RedeemCode(new RedeemCodeArgs { Code = "GIFTS" }));
        player.Until(() => player.Runtime.Get<AccountMailbox>().Claims.Count > 0);
        player.Wait(() => player.Runtime.Get<AccountMailbox>().Claim(player.Runtime.Get<AccountMailbox>().Claims[0]));
    }

    /// <summary>Plays until the animal has hit another player with its first weapon.</summary>
    /// <returns>The damage of the hit.</returns>
    private static int Strike(PlayerProgram player) => Play(player, own =>
    {
        // No weapon is fired here. The hit is dealt directly, with the first origin that belongs
        // to the first weapon's category, so that it counts as that weapon's damage.
        var kind = UpgradeRules.Get(player.Account, player.Account.Inventory.Data.SelectedCharId).Weapon1.GetWeaponCategory();
        var origin = Enum.GetValues<ChangeHealthOrigin>().First(origin => origin.ToSkillCategory() == kind);
        // The victim is another player at character level 0; one without a profile does not match.
        // Strikes in different matches thus meet targets of the same level.
        var victim = player.Runtime.Scenes.FindAll<PlayerController>().First(other => other != own && other.Profile is { CharacterLevel: 0 }).GetComponent<HealthController>()!;
        var health = victim.CurrentHealth;
        // The amount put in is 300 each time, and the critical bonus and invincibility are ruled
        // out, so a change in the health lost comes from the attacker's upgrades.
        victim.TakeDamage(300, own.SceneObject, origin, bypassInvincibility: true, isCritical: false);
        return health - victim.CurrentHealth;
    });

    /// <summary>Plays a match, reads something of the player's animal there, and returns home.</summary>
    private static T Play<T>(PlayerProgram player, Func<PlayerController, T> look)
    {
        player.Play();
        player.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        T seen;
        // The callback needs the match's objects, so it runs before LeaveMatch and inside the
        // player's runtime.
        using (player.Runtime.Enter())
            seen = look(player.Runtime.Get<MainPlayerHolder>().Behaviour!);

        player.LeaveMatch();
        player.Press("ExitGamePlay");
        player.WaitForHome();
        return seen;
    }
}
