using Game.Account.Chests;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Chests;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>Handles taps on the player's chests.</summary>
internal sealed partial class HomeChests
{
    private readonly MetagameChestClient _client = new();
    private readonly ChestReports _reports = new();
    private bool _isOpening;

    /// <summary>Creates the service that detects new chests, which has to exist before the first chest arrives.</summary>
    public HomeChests() => _ = Arrivals;

    [Dependency] private partial ChestArrivals Arrivals { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>Opens a chest that is ready. For other chests, a popup shows the possible actions. Empty slots do nothing.</summary>
    public async Task Open(MetagameChest chest)
    {
        if (chest.IsNull)
            return;

        if (chest.IsUnlocked(Caches.Clock.Now()))
            await Open(chest, "mainmenu_match");
        else
            await Screens.Open<ChestPopupViewController>(new ChestGlance(chest, "main_menu"));
    }

    /// <summary>Starts the unlocking of a chest.</summary>
    /// <returns>False if the chest has to wait, or the server has refused the request.</returns>
    public async Task<bool> Unlock(MetagameChest chest)
    {
        if (!Caches.ChestCache.CanUnlockMatchChest(chest.Slot))
            return false;

        try
        {
            await _client.UnlockMatchChest(chest.Slot);
            _reports.StartUnlocking(chest);
            return true;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"{chest} stays locked: {failure.Message}");
            return false;
        }
    }

    public async Task OpenFree()
    {
        if (Caches.ChestCache.FreeChest is { } chest && chest.IsUnlocked(Caches.Clock.Now()))
            await Open(chest, "mainmenu_free");
        else
            Wireframe.ShowMessage("free_chest_unavailable", ToastMessageType.ForbiddenAction);
    }

    /// <summary>Opens all chests that the player has bought, one after the other.</summary>
    /// <param name="home">The view of the home screen. If a match closes it between two chests, the next visit opens the rest.</param>
    public async Task OpenBought(SceneObject? home)
    {
        for (var slot = 0; home.Exists() && Caches.ChestCache.ShopChests is var chests && slot < chests.Count;)
        {
            await Open(chests[slot], "mainmenu_shop");

            // A chest that the server refuses to open is skipped, and tried again on the next visit.
            if (Caches.ChestCache.ShopChests.Count >= chests.Count)
                slot++;
        }
    }

    private async Task Open(MetagameChest chest, string placement)
    {
        if (_isOpening)
            return;

        _isOpening = true;
        try
        {
            await Screens.Open<OpenChestViewController>(new ChestOpening(chest, placement));
        }
        finally
        {
            _isOpening = false;
        }
    }
}
