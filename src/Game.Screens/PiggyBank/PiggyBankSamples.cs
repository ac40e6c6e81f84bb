using Game.Account;
using Game.Account.PiggyBank;
using Game.Account.Tutorials;
using Game.Metagame;
using Protos;

namespace Game.Screens.PiggyBank;

/// <summary>Players who save.</summary>
internal static class PiggyBankSamples
{
    /// <param name="chests">How many golden chests the player has opened since he has his first bank.</param>
    public static void Fill(PlayerAccount account, int chests)
    {
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.PiggyBank.Replace(new DataPiggyBank { Level = 1, League = 3 });
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        for (var i = 0; i < chests; i++)
            PiggyBankRules.AddPoints(account, "chest_3", caches.Clock.Now());

        // He has seen it fill.
        caches.PiggyBankCache.ResetPiggyPointsBefore();
        caches.PiggyBankCache.ResetPiggyPointsDelta();
    }
}
