using Backend.Hosting;
using Game.Account.Leagues;
using Game.Account.Tutorials;
using Protos;

namespace Backend.Players;

/// <summary>Lets new players keep what the tutorial has brought them, as far as it can have.</summary>
internal sealed class Beginning(Visit visit) : IArrival
{
    private const string DefaultChests = "default";
    private const int Matches = 2;

    /// <summary>The most gold that the tutorial can bring, with a chest after each match.</summary>
    private int MostGold
    {
        get
        {
            ConfigChestType? chest = null;
            if (visit.Account.Config.Source.ConfigChest?.Groups.TryGetValue(DefaultChests, out var group) == true)
                group.Types_.TryGetValue(TutorialConstants.ChestReward, out chest);

            return TutorialConstants.InitialGold + Matches * (TutorialConstants.GoldReward + (int)(chest?.Soft.FirstOrDefault()?.Max ?? 0));
        }
    }

    public void Begin(SyncPlayerArgs tutorial)
    {
        var account = visit.Account;
        account.Wallet.EarnGold((int)Math.Clamp(tutorial.Gold, TutorialConstants.InitialGold, MostGold));
        account.Wallet.EarnGems(TutorialConstants.InitialGems);
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.Player.Data.League = (uint)account.Config.LeagueConfig.GetLeagueForScore(0);
        LeagueRules.ChangeTrophies(account, (int)Math.Min(tutorial.Trophies, Matches * TutorialConstants.TrophiesReward));
    }
}
