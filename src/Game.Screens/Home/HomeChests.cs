using Game.Account.Chests;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Chests;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>What a tap on one of the player's chests does.</summary>
internal sealed partial class HomeChests
{
    private readonly MetagameChestClient _chests = new();

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    public async Task Open(MetagameChest chest)
    {
        try
        {
            if (Caches.ChestCache.CanUnlockMatchChest(chest.Slot))
                await _chests.UnlockMatchChest(chest.Slot);
            else if (Caches.ChestCache.CanEnqueueMatchChest(chest.Slot))
                await _chests.QueueMatchChest(chest.Slot);
        }
        catch (RequestException failure)
        {
            Log.Error($"The chest in slot {chest.Slot} cannot be unlocked: {failure.Message}");
            Wireframe.ShowMessage("unknown_error", ToastMessageType.Error);
        }
    }
}
