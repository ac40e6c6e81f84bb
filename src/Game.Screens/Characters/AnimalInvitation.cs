using Game.Account.Routes;
using Game.Metagame.Characters;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>Invites an animal with the treats that its player has gathered for it, which is worth a ceremony.</summary>
public sealed partial class AnimalInvitation
{
    [Dependency] private partial MetagameInventoryClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <param name="placement">Names the screen in reports.</param>
    public async Task Send(string id, string placement)
    {
        // Whoever asked first shows who comes.
        if (Client.IsUnlocking(id))
            return;

        try
        {
            var collected = await Client.UnlockCharacter(id);

            // By now the player may be somewhere else.
            await Screens.Open<RewardViewController>(new RewardReveal(collected, placement));
        }
        catch (RequestException refusal)
        {
            Log.Warning($"{id} does not come: {refusal.Message}");
            Wireframe.ShowMessage("animal_does_not_come", ToastMessageType.Error);
        }
    }
}
