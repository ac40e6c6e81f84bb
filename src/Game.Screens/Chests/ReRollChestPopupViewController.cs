using Engine.Sculpting;
using Engine.Ui;
using Game.Account.Chests;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Chests;

/// <summary>Announces a promotion in which the content of chests can be drawn again for free, and its end.</summary>
[Screen, HoldsOthers]
public sealed partial class ReRollChestPopupViewController : PopupController<ReRollChestPopupView, FreeReRollData>
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>The running promotion, if the player has not been told of it yet.</summary>
    public static FreeReRollData? News =>
        ReRollRules.IsFreeAvailable(Caches.Account, Caches.Clock.Now()) && Caches.ScheduledDiscountCache.Promos.RerollInstance.FreeData is var free && PlayerPreferences.ShownReRoll != (long)free.EndDate ? free : null;

    [Bind] public string Description => Localize("re_roll_free_times", Model.Limit);
    [Bind] public long EndsAt => (long)Model.EndDate;
    [Bind] public Model Chest => Assets.FindChest("chest_3");

    protected override void Present()
    {
        base.Present();
        PlayerPreferences.ShownReRoll = EndsAt;
    }

    [Handler] private void Leave() => Close();

    [Sample] private static FreeReRollData Sample() => new() { Limit = 2, EndDate = (ulong)PlayerPreferences.CurrentTime() + 90_000 };
}
