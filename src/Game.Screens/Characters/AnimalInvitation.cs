using Game.Account.Routes;
using Game.Metagame.Characters;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>Unlocks an animal with the treats that the player has collected for it, and shows its arrival.</summary>
public sealed partial class AnimalInvitation
{
    [Dependency] private partial MetagameInventoryClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <param name="placement">Names the screen in analytics.</param>
    public async Task Send(string id, string placement)
    {
        // The request that already runs shows the arrival.
        if (Client.IsUnlocking(id))
            return;

        try
        {
            var collected = await Client.UnlockCharacter(id);

            // The player may have left the first screen by now.
            await Screens.Open<RewardViewController>(new RewardReveal(collected, placement));
        }
        catch (RequestException refusal)
        {
            Log.Warning($"{id} does not come: {refusal.Message}");
            Wireframe.ShowMessage("animal_does_not_come", ToastMessageType.Error);
        }
    }
}
