using Engine.Ui;
using Game.Account;
using Game.Metagame.TowerOfFortune;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Navigation;

namespace Game.Screens.TowerOfFortune;

/// <summary>Invites the player to a free climb in the tower.</summary>
[Screen, HoldsOthers]
public sealed partial class ToFPopupViewController : PopupController<ToFPopupView>
{

    [Bind] public ToFEntry Entry { get; } = new();

    /// <summary>Whether the player has accepted the invitation.</summary>
    public bool IsAccepted { get; private set; }

    [Handler]
    private void Accept()
    {
        IsAccepted = true;
        Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => TowerSamples.Furnish(account);
}

/// <summary>Opens the invitation at home once a day, while a free climb is available.</summary>
internal sealed partial class TowerNotice : HomeCall
{
    [Dependency] private partial TowerOfFortuneProvider Provider { get; }
    [Dependency] private partial TowerReports Reports { get; }

    protected override bool IsNews => Provider.CanShowToF(requiresFreeEntry: true) && !PlayerPreferences.CheckHasSeenTowerOfFortunePopup();
    protected override void Call() => Invite().Forget();

    private async Task Invite()
    {
        PlayerPreferences.SetHasSeenTowerOfFortunePopup();
        Reports.SeePopup();
        if (await Screens.Open<ToFPopupViewController>() is { IsAccepted: true })
            await Screens.Open<TowerOfFortuneViewController>();
    }
}
