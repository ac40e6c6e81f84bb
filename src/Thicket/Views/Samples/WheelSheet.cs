/*
 * Opens the lucky wheel with a pending reward. The sample server's answer decides the prize, so it
 * is registered, like the account and the preference, before the screen opens.
 */
using Game.Platform.Preferences;
using Game.Screens.Ads;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>Shows the lucky wheel after an ad. The number in "Wheel.1" is the slice at which it stops.</summary>
[View]
internal sealed class WheelSheet : IView
{
    public static bool Show(string name)
    {
        if (!name.StartsWith("Wheel.", StringComparison.OrdinalIgnoreCase) || !int.TryParse(name.AsSpan("Wheel.".Length), out var slice))
            return false;

        var account = SampleScreens.LogIn();
        var prizes = account.Config.AdsConfig.LuckySpin.AvailableRewards;
        // Slices count from 1 and are clamped: with 8 prizes, "Wheel.0" gives the first and
        // "Wheel.20" the last, so a number out of range doesn't fail.
        var won = prizes[Math.Clamp(slice - 1, 0, prizes.Count - 1)];
        Runtime.Current.Get<SampleServer>().Answer("metagame.adsHandler.applyLuckySpin", _ => new AdsLuckySpinAnswer { Reward = won.Reward, Index = won.Position });
        account.Inventory.Data.SelectedCharId = "lion";
        account.Inventory.Data.Characters.Add(new DataCharacter { Id = "lion" });
        account.Inventory.Touch();
        account.Wallet.EarnGold(12480);
        PlayerPreferences.HasPendingLuckySpinReward = true;
        SampleScreens.Open<AdsLuckySpinViewController>(account);
        return true;
    }
}
