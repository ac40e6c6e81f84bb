using Engine.Ui;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Teams;
using Game.Platform.Reporting;
using Game.Screens.Characters;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;
using Team = Game.Metagame.Teams.Team;

namespace Game.Screens.Teams;

/// <summary>The player's team at home: the players who stand beside each other, and the free places.</summary>
public sealed partial class HomeTeam
{
    /// <summary>Seconds after which other friends are suggested.</summary>
    private const int SecondsOfSuggestion = 10;

    private const int MostOnMeadow = 5;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AnimalLooks Animals { get; }
    [Dependency] private partial RewardPictures Pictures { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial MetagameTeamClient Client { get; }
    [Dependency] private partial ITeams Requests { get; }
    [Dependency] private partial CodeCopier Copier { get; }

    /// <summary>The suggested names, one for each free place. They are separate, so that a place is updated only when its own name changes.</summary>
    private readonly List<Derived<string>> _suggestions = [];

    private ShownCharacter? _character;

    /// <summary>The places on the meadow: the whole team, or only the player if the team is too large.</summary>
    [Bind] public IReadOnlyList<TeamPlace> Places => All is { Count: <= MostOnMeadow } all ? all : [Own];

    /// <summary>The other players of a team that is too large for the meadow.</summary>
    [Bind] public IReadOnlyList<TeamPlace> Crowd => All is { Count: > MostOnMeadow } all ? [.. all.Skip(1)] : [];

    [Bind] public bool IsCrowd => Crowd.Count > 0;

    /// <summary>The player's own place, then those of the team mates, then the free ones.</summary>
    private IReadOnlyList<TeamPlace> All
    {
        get
        {
            var (mates, size) = (IsTutorialOver ? Team.MembersWithoutMe.OrderBy(static mate => mate.Name, StringComparer.Ordinal).ToArray() : [], Size);
            var places = new List<TeamPlace> { Own };
            foreach (var mate in mates)
            {
                places.Add(new TeamPlace(places.Count)
                {
                    Animal = Animals.Find(mate.ProtosTeamMember.ActiveChar, mate.ProtosTeamMember.ActiveCharSkin),
                    Weapon = Animals.FindWeapon(Caches.Account, mate.ProtosTeamMember.ActiveChar),
                    Member = mate,
                    Prestige = mate.ProtosTeamMember.PrestigeTitle,
                    Trophies = mate.ProtosTeamMember.ActiveCharScore,
                    Tier = Mastery.GetTrophiesInterval(mate.ProtosTeamMember.ActiveCharScore),
                    HasTeam = true,
                });
            }

            for (var free = 0; IsTutorialOver && places.Count < size; free++)
                places.Add(new TeamPlace(places.Count) { IsFree = true, Suggestion = Suggest(free) });

            // In a mode for single players, one pale place leads to the modes for teams.
            if (IsTutorialOver && size == 1)
                places.Add(new TeamPlace(1) { IsFree = true, IsPale = true, Suggestion = Suggest(0) });

            return places;
        }
    }

    /// <summary>The code with which others can join; empty in a mode for single players.</summary>
    [Bind] public string Code => Team.IsValid && HasRoom ? Team.Id.ToUpperInvariant() : "";

    /// <summary>Whether the mode is for teams.</summary>
    [Bind] public bool HasRoom => Size > 1 && IsTutorialOver;

    /// <summary>Whether there are other players in the team. The match then starts only when all of them are ready.</summary>
    [Bind] public bool HasMates => IsTutorialOver && Team.MembersWithoutMe.Any();

    [Bind] public bool IsReady => Team.Me?.Status == TeamMemberStatus.Ready;

    /// <summary>The number of players in a team, in the selected mode.</summary>
    public int Size => Caches.TeamCache.ActualGameMode is { } mode ? Caches.Account.Config.GameModeConfig.GetGameMode(mode.Type, Caches.TeamCache.ActualTeamTeamGameModeSlotsGroup()) is { } spec ? (int)spec.TeamSize : mode.TeamSize : 1;

    private ShownCharacter Describe(string animal) => _character?.Id == animal ? _character : _character = new ShownCharacter(animal);

    private MetagameTrophyRoadConfig Mastery => Caches.Account.Config.TrophyRoadConfig;

    private Team Team => Caches.TeamCache.ActualTeam;

    private bool IsTutorialOver => Caches.PlayerCache.TutorialStep.IsComplete;

    private TeamPlace Own
    {
        get
        {
            if (Caches.InventoryCache.GetSelectedCharacter() is not { } animal)
                return new TeamPlace(0);

            var prizes = Mastery.RewardsToClaim(animal.SeasonMaxTrophies, animal.TrophyRoadClaimed, out var prize);
            var shown = Animals.Find(animal.Id, animal.ActiveSkin);
            return new TeamPlace(0)
            {
                Animal = shown,
                Weapon = Animals.FindWeapon(Caches.Account, animal.Id),
                Member = Team.Me,
                HasTeam = HasRoom,
                Prestige = animal.PrestigeTitle,
                Trophies = animal.Trophies,
                MaxTrophies = animal.SeasonMaxTrophies,
                Tier = Mastery.GetTrophiesInterval(animal.TrophyRoadClaimed),
                Prize = prize is { Rewards: [var reward, ..] } ? Pictures.Find(reward) : null,
                PrizesToRedeem = prizes,
                Character = IsTutorialOver ? Describe(animal.Id) : null,
            };
        }
    }

    /// <summary>Tells the team whether the player is ready for a match.</summary>
    public Task ToggleReady()
    {
        if (Team.Me is not { } self)
        {
            Log.Error($"[ToggleStatusReady] Player is not in the team! TeamID = {Team.Id}");
            return Task.CompletedTask;
        }

        return self.Status == TeamMemberStatus.Ready ? Client.SendNotReady() : Client.SendReady();
    }

    /// <summary>Asks the leader whether to remove a player from the team, or to withdraw an invitation.</summary>
    public async Task AskToRemove(string playerId)
    {
        if (Team.GetTeamMember(playerId) is not { IsLocalPlayer: false } mate || Team.Me is not { IsTeamOwner: true })
            return;

        var name = AnnouncementItemFactory.Plain(mate.Name);
        var isInvited = mate.Status == TeamMemberStatus.Invited;
        var (action, question) = isInvited ? ("cancel_invite", "cancel_invite_question") : ("team_remove", "team_remove_question");
        var isWanted = await Screens.Ask(
            action, Localize(question, name), yes: new(action, PrimaryButtonType.Red), no: new("cancel", PrimaryButtonType.Green), setup: popup => popup.Heading = name);

        // The player may have joined or left while the question was open.
        if (!isWanted || Team.GetTeamMember(playerId) is not { } present)
            return;

        // The leader has agreed to withdraw an invitation, and not to send a player away who has accepted it meanwhile.
        if (isInvited && present.Status != TeamMemberStatus.Invited)
        {
            await AskToRemove(playerId);
            return;
        }

        try
        {
            if (present.Status == TeamMemberStatus.Invited)
                await Requests.CancelInvite(new CancelFriendInvite { FriendId = playerId });
            else
                await Requests.RemovePartyMember(new RemovePartyMemberArgs { MemberID = playerId });
        }
        catch (RequestException)
        {
            Wireframe.ShowMessage("unknown_error", ToastMessageType.Error);
        }
    }

    public Task Leave() => Requests.Leave(new DefaultArgs());

    public void CopyCode() => Copier.Copy(Code);

    /// <summary>Returns the name of a friend or clan mate who is online and not in the team. Each free place gets another one; empty if there are too few.</summary>
    private string Suggest(int free)
    {
        while (_suggestions.Count <= free)
        {
            var place = _suggestions.Count;
            _suggestions.Add(new Derived<string>(() => FindSuggestion(place)));
        }

        return _suggestions[free].Value;
    }

    private string FindSuggestion(int free)
    {
        var friends = Caches.FriendsCache.GetOnlineFriends().Select(static friend => (friend.Id, friend.Name));
        var mates = Caches.ClanCache.GetOnlineMembers().Select(static member => (member.Id, member.Name));
        string[] names = [.. friends.Concat(mates).Where(one => !Team.ContainsMemberWithId(one.Id)).DistinctBy(static one => one.Id).Select(static one => one.Name)];
        return free >= names.Length ? "" : names[(int)((Caches.Clock.Now() / SecondsOfSuggestion + free) % names.Length)];
    }
}
