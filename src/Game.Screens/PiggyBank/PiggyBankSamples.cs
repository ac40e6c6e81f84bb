using Game.Account;
using Game.Account.PiggyBank;
using Game.Account.Tutorials;
using Game.Metagame;
using Protos;

namespace Game.Screens.PiggyBank;

/// <summary>Sample accounts with savings in their piggy bank.</summary>
internal static class PiggyBankSamples
{
    /// <param name="chests">The number of golden chests that the player has opened since the first piggy bank.</param>
    public static void Fill(PlayerAccount account, int chests)
    {
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.PiggyBank.Replace(new DataPiggyBank { Level = 1, League = 3 });
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        for (var i = 0; i < chests; i++)
            PiggyBankRules.AddPoints(account, "chest_3", caches.Clock.Now());

        // The player has already watched these points fill the bank.
        caches.PiggyBankCache.ResetPiggyPointsBefore();
        caches.PiggyBankCache.ResetPiggyPointsDelta();
    }
}
