using Engine.Ui;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Teams;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Players;
using Game.Screens.Widgets;
using Protos;
using TeamMember = Game.Metagame.Teams.TeamMember;

namespace Game.Screens.Teams;

/// <summary>The tooltip of a team mate, with the mate's animal and items for the next match, and a button to the profile.</summary>
/// <remarks>It is updated when the mate changes something, and closes when the mate leaves the team.</remarks>
public sealed partial class BalloonPartyMemberView : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial AnimalLooks Looks { get; }
    [Dependency] private static partial Screens Screens { get; }

    [Bind] public partial string PlayerId { get; set; } = "";

    /// <summary>Removes the mate from the team. Only the leader can do that.</summary>
    public Action? OnRemove { get; set; }

    [Bind] public string MemberName => Member?.Name ?? "";
    [Bind] public bool IsSubscriber => Data.IsSubscriber;
    [Bind] public string Animal => Shown is var animal && animal.Exists() ? Localize(animal.NameKey) : "";

    /// <summary>The level as players see it, counted from 1.</summary>
    [Bind] public int Level => Data.ActiveCharLevel + 1;

    [Bind] public int Trophies => Data.ActiveCharScore;
    [Bind] public DataLoadout Loadout => Member?.ActiveCharLoadout ?? new DataLoadout();
    [Bind] public int OpenPlaces => Loadout.LoadoutSize;
    [Bind] public bool HasInstinctSlot => Data.PrimalInstinctUnlocked;
    [Bind] public Sprite? Instinct => HasInstinctSlot && Data.AchievedPrimalInstincts?.Keys.Count > 0 && Shown is var animal && animal.Exists() ? animal.CharIcon : null;
    [Bind] public bool CanRemove => Caches.TeamCache.ActualTeam.Me is { IsTeamOwner: true };
    [Bind] public string RemoveText => Localize(Member?.Status == TeamMemberStatus.Invited ? "cancel_invite" : "remove_player");
    [Bind] public string ProfileText => Localize("profile");

    private TeamMember? Member => Caches.TeamCache.ActualTeam.GetTeamMember(PlayerId);

    private Protos.TeamMember Data => Member?.ProtosTeamMember ?? new Protos.TeamMember();

    private CharacterObject? Shown => Looks.Find(Data.ActiveChar, Data.ActiveCharSkin);

    protected override void LateUpdate()
    {
        if (Member == null)
            Close();
    }

    [Handler]
    private void ShowProfile()
    {
        Close();
        Screens.Open<PlayerProfileViewController>(PlayerId).Forget();
    }

    [Handler]
    private void Remove()
    {
        Close();
        OnRemove?.Invoke();
    }

    private void Close()
    {
        if (GetComponentInParent<TooltipView>() is { Showing: true } balloon)
            balloon.Hide();
    }
}
