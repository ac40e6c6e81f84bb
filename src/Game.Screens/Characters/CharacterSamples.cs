/*
 * Fills an account with made-up progress, so that sample views have something to show. Furnish
 * first gives each animal in Owned its tokens and upgrades, then overwrites its stored figures,
 * and last sets the selection, treats, league and wallet for the account as a whole.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Protos;

namespace Game.Screens.Characters;

/// <summary>A player with some animals, for sample views of screens.</summary>
public static class CharacterSamples
{
    /// <summary>
    /// Levels count from 0 here: CollectionCharCell shows the cat's 3 as 4.
    /// </summary>
    private static readonly (string Id, uint Level, int Tokens, uint Trophies)[] Owned = [("cat", 3, 130, 214), ("gorilla", 5, 420, 388), ("lion", 1, 26, 61), ("frog", 0, 4, 12), ("penguin", 2, 40, 95), ("rhino", 7, 700, 1310), ("owl", 0, 0, 0)];

    public static void Furnish(PlayerAccount account)
    {
        foreach (var (id, level, tokens, trophies) in Owned)
        {
            CharacterRules.Earn(account, id, tokens);
            UpgradeRules.Raise(account, id, (int)level + 1, 0, new SampleLuck());
            // Looked up after Earn and Raise, so that the figures below replace what those calls
            // left: the cat ends with 214 trophies and a best of 244.
            var animal = CharacterRules.Find(account, id)!;
            (animal.Level, animal.Trophies, animal.MaxTrophies, animal.SeasonMaxTrophies, animal.IsNew, animal.LoadoutSize) = (level, trophies, trophies + 30, trophies + 20, id == "owl", 2);
            animal.PrestigeTitle = account.Config.PrestigeConfig.GetTitleForScore((int)trophies);
            PlayerPreferences.UnlockPrestigeTitle(id, animal.PrestigeTitle);
        }

        CharacterRules.Select(account, "cat");
        CharacterRules.EarnTreats(account, "bluemacaw", 12);
        CharacterRules.EarnTreats(account, "wolf", 25);
        account.Get<DataFeatureStatus>().Replace(new DataFeatureStatus { UseTreats = true });
        (account.Player.Data.Tutorial, account.Player.Data.League) = ((uint)MetagameTutorialStepType.Complete, 3);
        PlayerPreferences.UnlockNewLeague(3);
        account.Player.Touch();
        // Earns only the difference: a wallet holding 480 gold gets 2000 more.
        account.Wallet.EarnGold(2480 - account.Wallet.Gold);
        account.Wallet.EarnGems(350 - account.Wallet.Gems);
    }

    /// <summary>A fixed seed, so that samples look the same each time.</summary>
    internal sealed class SampleLuck() : Random(5);
}
