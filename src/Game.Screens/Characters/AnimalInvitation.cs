using Game.Account.Routes;
using Game.Metagame.Characters;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Characters;

/// <summary>Invites an animal with the treats that its player has gathered for it, which is worth a ceremony.</summary>
public sealed partial class AnimalInvitation
{
    [Dependency] private partial MetagameInventoryClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>The server still thinks about it.</summary>
    [Bind] public partial bool IsOnItsWay { get; private set; }

    /// <param name="placement">Names the screen in reports.</param>
    public async Task Send(string id, string placement)
    {
        if (IsOnItsWay)
            return;

        IsOnItsWay = true;
        try
        {
            await Client.UnlockCharacter(id);

            // By now the player may be somewhere else.
            await Screens.Open<RewardViewController>(new RewardReveal([new Reward { Category = RewardCategory.Character, Type = id, Amount = 1 }], placement));
        }
        catch (RequestException refusal)
        {
            Log.Warning($"{id} does not come: {refusal.Message}");
            Wireframe.ShowMessage("animal_does_not_come", ToastMessageType.Error);
        }
        finally
        {
            IsOnItsWay = false;
        }
    }
}
