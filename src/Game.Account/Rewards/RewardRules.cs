/*
 * Applies rewards that are already drawn to a player's account and reports which possessions were
 * new. The public Earn sorts the rewards and passes them one by one to the private Earn, which
 * hands each category to the rules of its own area and notes new things in a shared News object.
 * RandomRewards.Earn draws first and then calls in here, because an undrawn reward throws.
 * Recognize changes nothing in the given account: it replays the rewards on an empty one and
 * compares the two.
 */
using Game.Account.BattlePass;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Events;
using Game.Account.Items;
using Game.Account.Stickers;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Rewards;

/// <summary>Gives players rewards.</summary>
public static class RewardRules
{
    /// <summary>The message types of all account sections that rewards can change.</summary>
    public static IReadOnlySet<Type> Sections { get; } = new HashSet<Type>
    {
        typeof(Subscription),
        typeof(DataUnlockedFeatures),
        typeof(DataPlayer),
        typeof(DataInventory),
        typeof(DataPlayerChests),
        typeof(DataMissions),
        typeof(DataItems),
        typeof(DataPlayerStickers),
        typeof(DataLoadouts),
        typeof(SagaMap),
        typeof(GetBlastsResponse),
        typeof(GetPlayerAlbumsAnswer),
        typeof(DataPiggyBank),
        typeof(DataEvents),
        typeof(DataBattlePassRoad),
        typeof(UnopenedPacks),
    };

    /// <summary>Gives rewards. Rewards that leave a choice open have to be drawn before.</summary>
    /// <returns>The new possessions of the player.</returns>
    public static RewardsDelta Earn(PlayerAccount account, IEnumerable<Reward> rewards, long now)
    {
        var news = new News();
        // Held until the method returns or throws, so it spans the whole list of rewards.
        using var _ = account.Hold();

        // Characters first: a skin or an item may come together with its character, in any order.
        foreach (var reward in rewards.OrderBy(static reward => reward.Category is RewardCategory.Character ? 0 : 1))
            Earn(account, reward, now, news);

        return new RewardsDelta(news.Characters, news.Items, news.Skins, news.Stickers, news.PrimalInstincts, news.Features);
    }

    /// <summary>Tells what was new among rewards that the account already contains, for instance after a login.</summary>
    public static RewardsDelta Recognize(PlayerAccount account, IEnumerable<Reward> rewards, long now)
    {
        // An empty account with the same configuration shows what these rewards alone would give.
        var alone = new PlayerAccount(account.Config);
        // Only characters and items are replayed, so the skins, stickers, instincts and features
        // in the result stay empty.
        var news = Earn(alone, rewards.Where(static reward => reward.Category is RewardCategory.Character or RewardCategory.Item), now);
        // Something counts as new if the account lacks it or holds exactly what the replay gave.
        // If the replay leaves an amount of 5 and the account also has 5, nothing was there
        // before; with 25, the player already had some.
        return news with
        {
            NewEarnedCharacters = [.. news.NewEarnedCharacters.Where(charId => !CharacterRules.Has(account, charId) || CharacterRules.Find(account, charId)!.Amount == CharacterRules.Find(alone, charId)!.Amount)],
            NewEarnedItems = [.. news.NewEarnedItems.Where(item => Weigh(account, item) is not { } weight || weight == Weigh(alone, item))],
        };

        // Level and amount are compared together; null means that the account does not have the
        // item.
        static (uint, uint)? Weigh(PlayerAccount account, (string CharId, string Key) item) => ItemRules.Find(account, item.Key, item.CharId) is { } found ? (found.Level, found.Amount) : null;
    }

    private static void Earn(PlayerAccount account, Reward reward, long now, News news)
    {
        if (reward.IsRandomReward)
            throw new ArgumentException($"Nobody has drawn what this is: {reward.LogString()}");

        // The field is unsigned, so 3,000,000,000 becomes 2,147,483,647 here instead of a negative
        // number. For skins the field is the skin's number, so that case reads it directly.
        var amount = (int)Math.Min(reward.Amount, int.MaxValue);
        // Several guards do the giving themselves: their Earn call changes the account, and its
        // result only decides whether the reward is listed as news. A reward that matches no case
        // is passed over silently.
        switch (reward.Category)
        {
            case RewardCategory.Currency when reward.IsSoftCurrency:
                account.Wallet.EarnGold(amount);
                break;
            case RewardCategory.Currency when reward.IsHardCurrency:
                account.Wallet.EarnGems(amount);
                break;
            case RewardCategory.Energy:
                EventEnergyRules.Earn(account, reward.Amount, now);
                break;
            case RewardCategory.Seasonal:
                EventCurrencyRules.Earn(account, reward.Type, amount, now);
                break;
            case RewardCategory.BattlePassPoints:
                BattlePassRules.AddPoints(account, amount);
                break;
            // Picks go only to the first blast, and only while it is unfinished; otherwise they
            // are dropped.
            case RewardCategory.BlastPick when account.Get<GetBlastsResponse>().Data.Blasts.FirstOrDefault() is { Finished: false } blast:
                blast.Picks += reward.Amount;
                account.Get<GetBlastsResponse>().Touch();
                break;
            case RewardCategory.Chest:
                ShopChestRules.Add(account, reward.Type, amount);
                break;
            case RewardCategory.Pack:
                Keep(account, reward);
                break;
            case RewardCategory.Character when CharacterRules.Earn(account, reward.Type, amount):
                news.Characters.Add(reward.Type);
                break;
            case RewardCategory.Treats:
                CharacterRules.EarnTreats(account, reward.Type, amount);
                break;
            case RewardCategory.Skin when CharacterRules.EarnSkin(account, reward.Type, reward.Amount):
                news.Skins.Add((reward.Type, reward.Amount));
                break;
            // The receiver is the character here, and the type is the instinct.
            case RewardCategory.PrimalInstinct when CharacterRules.EarnPrimalInstinct(account, reward.ReceiverChar, reward.Type):
                news.PrimalInstincts.Add(reward);
                break;
            case RewardCategory.Item:
                // Has to be read before Earn, which may add the item and so hide that it was
                // missing.
                var isNew = !ItemRules.Has(account, reward.Type, reward.ReceiverChar);
                if (ItemRules.Earn(account, reward.Type, reward.ReceiverChar, amount, now) && isNew)
                    news.Items.Add((reward.ReceiverChar, reward.Type));

                break;
            case RewardCategory.Sticker when StickerRules.Earn(account, reward.Type):
                news.Stickers.Add(reward.Type);
                break;
            case RewardCategory.UnlockFeature:
                FeatureRules.Unlock(account, reward.Type);
                news.Features.Add(reward);
                break;
        }
    }

    /// <summary>Stores a card pack until the player opens it.</summary>
    private static void Keep(PlayerAccount account, Reward pack)
    {
        // A copy is stored, so later changes to the caller's reward do not reach the account.
        account.Get<UnopenedPacks>().Data.Packs.Add(pack.Clone());
        account.Get<UnopenedPacks>().Touch();
    }

    private sealed class News
    {
        public List<string> Characters { get; } = [];
        /// <summary>
        /// The character comes first and the item's key second, the order that Recognize relies on.
        /// </summary>
        public List<(string, string)> Items { get; } = [];
        public List<(string, uint)> Skins { get; } = [];
        public List<string> Stickers { get; } = [];
        public List<Reward> PrimalInstincts { get; } = [];
        public List<Reward> Features { get; } = [];
    }
}
