/*
 * Turns a given account into that of a player with nearly everything, by copying from a sample
 * account that is built once. Furnish clones the sample's inventory, items and stickers into the
 * account, then sets name, league, trophies, currencies and pass progress in place. Make does the
 * costly work on first use, with that first account's configuration; later calls reuse the result
 * whatever configuration their account has. Make also writes to PlayerPreferences, which lies
 * outside the account.
 */
using Game.Account;
using Game.Account.Bans;
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.Stickers;
using Game.Account.TrophyRoad;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Characters;

/// <summary>A player after years of playing and paying, for whom screens show as much as there can be.</summary>
public sealed class VeteranSample : ISamplePlayer
{
    private const int League = 10, Trophies = 21_638, TrophiesOfAnimal = 2_310, Gold = 1_234_567, Gems = 98_765;

    /// <summary>Created once for all screens.</summary>
    private PlayerAccount? _whole;

    public void Furnish(PlayerAccount account)
    {
        _whole ??= Make(account.Config);
        // The selection has to be read before the inventory is replaced, because the clone brings
        // the sample's own selection with it.
        var (player, selected) = (account.Player.Data, account.Inventory.Data.SelectedCharId);
        // Clones keep later changes to this account out of the cached sample, which other accounts
        // will be copied from.
        account.Inventory.Replace(_whole.Inventory.Data.Clone());
        account.Items.Replace(_whole.Items.Data.Clone());
        account.Stickers.Replace(_whole.Stickers.Data.Clone());
        if (selected.Length > 0)
            CharacterRules.Select(account, selected);

        (player.Name, player.League, player.Trophies, player.MaxTrophies, player.SeasonMaxTrophies) = (new string('W', 12), League, Trophies, Trophies, Trophies);
        (player.Tutorial, player.TrophyRoadClaimed) = (_whole.Player.Data.Tutorial, _whole.Player.Data.TrophyRoadClaimed);
        player.Roles.Clear();
        player.Roles.AddRange([PlayerRoleNames.VipGold, PlayerRoleNames.ContentCreator]);
        // Only the difference to the target is passed: a wallet with 1,000,000 gold gets 234,567.
        account.Wallet.EarnGold(Gold - account.Wallet.Gold);
        account.Wallet.EarnGems(Gems - account.Wallet.Gems);
        account.Player.Touch();
        foreach (var mate in account.Get<Team>().Data.Members)
            mate.Name = player.Name;

        account.Get<Team>().Touch();
        // Matches only a pass whose premium road has at least one step. If the last step requires
        // 5,000, the score becomes 10,000 and both roads count as claimed up to 5,000.
        if (account.BattlePassRoad.Data.PlayerBattlePass is { PremiumRoad: [.., var last] } pass)
        {
            (pass.Score, pass.FreeClaimed, pass.PremiumClaimed) = (last.ScoreRequired * 2, last.ScoreRequired, last.ScoreRequired);
            account.BattlePassRoad.Touch();
        }
    }

    private static PlayerAccount Make(MetagameConfigCollection config)
    {
        var account = new PlayerAccount(config);
        CharacterSamples.Furnish(account);
        var (upgrades, items, now) = (config.CharacterUpgradeConfig, config.ItemConfig, Runtime.Current.Get<MetagameCacheCollection>().Clock.Now());
        foreach (var sticker in config.StickerConfig.Stickers)
            StickerRules.Earn(account, sticker.Key);

        foreach (var animal in config.CharacterConfig.Chars.Where(animal => config.CharacterConfig.CharExists(animal.Id, now)))
        {
            CharacterRules.Earn(account, animal.Id, upgrades.PowerUnitsRequiredByLevel(upgrades.MaxLevel));
            foreach (var skin in animal.Skins)
                CharacterRules.EarnSkin(account, animal.Id, skin.Id);

            CharacterRules.EarnPrimalInstinct(account, animal.Id, CharacterRules.GetPrimalInstinct(animal.Id));
            UpgradeRules.Raise(account, animal.Id, upgrades.MaxLevel + 1, now, new CharacterSamples.SampleLuck());
            // Find can be trusted to return the animal here, since Earn has added it earlier in
            // this pass of the loop.
            var own = CharacterRules.Find(account, animal.Id)!;
            (own.Trophies, own.MaxTrophies, own.SeasonMaxTrophies, own.TrophyRoadScore, own.IsNew) = (TrophiesOfAnimal, TrophiesOfAnimal, TrophiesOfAnimal, TrophiesOfAnimal, false);
            (own.SeasonPreviousTrophies, own.PrestigeTitle) = (TrophiesOfAnimal + 500, config.PrestigeConfig.GetTitleForScore(TrophiesOfAnimal));
            PlayerPreferences.UnlockPrestigeTitle(animal.Id, own.PrestigeTitle);
        }

        account.Items.Data.Items.Clear();
        // Runs after the loop because it keeps only animals that the account has by now. Each item
        // gets one entry per allowed animal, at the highest level: an item allowed for three such
        // animals yields three entries, and one without an allow list yields none.
        account.Items.Data.Items.Add(
            from item in items.Keys
            from charId in items.GetCharAllowList(item) ?? []
            where CharacterRules.Has(account, charId)
            select new DataItem { Key = item, BelongsTo = charId, Level = (uint)items.MaxLevel });
        PlayerPreferences.UnlockNewLeague(League);
        account.Player.Data.TrophyRoadClaimed = (uint)TrophyRoadRules.GetRoad(account).Max(static step => step.Trophies);
        return account;
    }
}
