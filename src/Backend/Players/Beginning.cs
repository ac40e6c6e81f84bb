using Backend.Hosting;
using Game.Account.Leagues;
using Game.Account.Tutorials;
using Protos;

namespace Backend.Players;

/// <summary>Gives new players the rewards of the tutorial, limited to what it can bring.</summary>
internal sealed class Beginning(Visit visit) : IArrival
{
    private const string DefaultChests = "default";

    /// <summary>The type of chest that each tutorial match brings; null if this server's configuration lacks it.</summary>
    private ConfigChestType? Chest =>
        visit.Account.Config.Source.ConfigChest?.Groups.TryGetValue(DefaultChests, out var group) == true && group.Types_.TryGetValue(TutorialConstants.ChestReward, out var chest) ? chest : null;

    /// <summary>The most gold that the tutorial can bring, with a chest after each match.</summary>
    private int MostGold => TutorialConstants.InitialGold + TutorialConstants.Matches * (TutorialConstants.GoldReward + (int)(Chest?.Soft.FirstOrDefault()?.Max ?? 0));

    public void Begin(SyncPlayerArgs tutorial)
    {
        var account = visit.Account;
        account.Wallet.EarnGold((int)Math.Clamp(tutorial.Gold, TutorialConstants.InitialGold, MostGold));
        account.Wallet.EarnGems(TutorialConstants.InitialGems);
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.Player.Data.League = (uint)account.Config.LeagueConfig.GetLeagueForScore(0);
        LeagueRules.ChangeTrophies(account, TutorialRules.GetTrophies(tutorial.Trophies));

        // The chest of the last tutorial match can only be opened with an account.
        if (Chest != null && TutorialRules.HasPlayed(tutorial.Trophies))
            account.Chests.Data.MatchChests.Add(new DataChest { Type = TutorialConstants.ChestReward, League = 1, IsNew = true });
    }
}
