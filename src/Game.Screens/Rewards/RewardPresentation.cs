using Game.Account.Rewards;
using Game.Metagame.Items;
using Game.Metagame.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Upgrades;
using Protos;

namespace Game.Screens.Rewards;

/// <summary>Shows players what they have fetched on a road, with as much ado as it deserves.</summary>
public sealed partial class RewardPresentation
{
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial MetagameItemCache Items { get; }

    /// <summary>Coins have left for the wallet, and the next ones do not mix with them.</summary>
    private const double SecondsOfCoins = 0.4;

    private CollectedRewards? _shown;

    /// <param name="placement">Names the road in reports.</param>
    /// <returns>Whether the next one may follow at once. Who waits before his tokens, or has come out of a chest, looks around first.</returns>
    public async Task<bool> Show(CollectedRewards collected, string placement)
    {
        // Two pages may have waited for the same answer.
        if (ReferenceEquals(collected, _shown))
            return false;

        _shown = collected;
        var rewards = collected.Rewards;
        if (collected.AreTokens)
            return await ShowTokens(rewards[0]);

        if (RewardUtils.IsRewardSingleSoftOrHardCurrency(rewards))
        {
            Wallet.Earn(rewards);
            await GameTask.Delay(SecondsOfCoins);
            return true;
        }

        using var gain = Wallet.Hold(rewards);
        await Screens.Open<RewardViewController>(new RewardReveal(collected, placement));
        gain.Fly();
        return !rewards.Any(static reward => reward.Category is RewardCategory.Chest or RewardCategory.Pack);
    }

    private async Task<bool> ShowTokens(Reward tokens)
    {
        var celebration = await Screens.Open<TokenCelebrationViewController>(new TokenGain(tokens));

        // Items come to their next level by themselves, which takes the tokens.
        if (tokens.IsItem && Items.GetItem(tokens.Type, tokens.ReceiverChar) is { } item && item.CurrentAmountOfTokens < tokens.Amount)
            await Screens.Open<LevelUpCelebrationViewController>(new LevelUp(item));

        return celebration is { IsTapped: true };
    }
}
