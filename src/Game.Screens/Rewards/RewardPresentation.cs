using Game.Account.Rewards;
using Game.Metagame.Items;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Game.Screens.StatusBar;
using Game.Screens.Upgrades;
using Protos;

namespace Game.Screens.Rewards;

/// <summary>Shows players the rewards that they have claimed on a road, with an animation that suits their value.</summary>
public sealed partial class RewardPresentation
{
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial MetagameItemCache Items { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    /// <summary>Seconds until the next reward may show, so that its coins do not mix with those that are still flying to the wallet.</summary>
    private const double SecondsOfCoins = 0.4;

    private CollectedRewards? _shown;

    /// <param name="placement">The road's name for analytics.</param>
    /// <param name="hasSidebarPreview">Lists several rewards beside the ceremony.</param>
    /// <returns>
    /// Whether the next reward may follow at once. Not if the player let the tokens' animation end without a tap, or has opened a chest: then the
    /// player gets time to look around.
    /// </returns>
    public async Task<bool> Show(CollectedRewards collected, string placement, bool hasSidebarPreview = false)
    {
        // Two pages may have waited for the same answer of the server. A slow one can come when the player is in a match already.
        if (ReferenceEquals(collected, _shown) || Session.InGameplay)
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
        await Screens.Open<RewardViewController>(new RewardReveal(collected, placement) { HasSidebarPreview = hasSidebarPreview && rewards.Count > 1 });
        gain.Fly();
        return !rewards.Any(static reward => reward.Category is RewardCategory.Chest or RewardCategory.Pack);
    }

    private async Task<bool> ShowTokens(Reward tokens)
    {
        var celebration = await Screens.Open<TokenCelebrationViewController>(new TokenGain(tokens));

        // Items level up by themselves, which uses up the tokens.
        if (tokens.IsItem && Items.GetItem(tokens.Type, tokens.ReceiverChar) is { } item && item.CurrentAmountOfTokens < tokens.Amount)
            await Screens.Open<LevelUpCelebrationViewController>(new LevelUp(item));

        return celebration is { IsTapped: true };
    }
}
