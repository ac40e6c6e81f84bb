using Engine.Ui;
using Game.Account.Modes;
using Game.Metagame.Teams;
using Game.Screens.Characters;
using Game.Screens.Modes;
using Protos;

namespace Game.Screens.Teams;

/// <summary>The kinds of requests between players.</summary>
public enum TeamUpRequestType
{
    /// <summary>An invitation to the sender's team.</summary>
    Invite,

    /// <summary>A request of the sender to join the receiver's team.</summary>
    JoinTeam,

    /// <summary>The sender joins by the team's code, without asking.</summary>
    TeamCode,
}

/// <summary>Another player's request to play together.</summary>
/// <param name="PlayerId">The sender's id.</param>
/// <param name="TeamId">The team that would get another player.</param>
/// <param name="Members">The other players in the team, if the popup shows them.</param>
public sealed partial record TeamRequest(TeamUpRequestType Type, string PlayerId, string PlayerName, int Trophies, string TeamId, string ModeKey, IReadOnlyList<TeamFace> Members)
{
    [Dependency] private static partial AnimalLooks Animals { get; }
    [Dependency] private static partial GameModesConfigObject Modes { get; }

    /// <summary>The sender's animal; null if it is unknown.</summary>
    public Sprite? Face { get; init; }

    public bool IsSubscriber { get; init; }

    /// <summary>Returns the request that waits for the player's answer; null if there is none.</summary>
    public static TeamRequest? Find(MetagameTeamCache cache)
    {
        if (cache.HasPendingInvitation)
            return Read(cache.TeamUpInvitationData ?? cache.ActualTeam.Data, cache.ActualTeam.Me?.Id);

        return cache.AskToJoinData is { } wish
            ? new TeamRequest(TeamUpRequestType.JoinTeam, wish.RequesterPlayerId, wish.RequesterPlayerName, (int)wish.Trophies, cache.ActualTeam.Id, "", [])
            : null;
    }

    /// <summary>Whether the request still waits for an answer, even if another request is first in the queue.</summary>
    public bool IsPending(MetagameTeamCache cache) => Type == TeamUpRequestType.JoinTeam ? cache.IsAskingToJoin(PlayerId) : cache.HasPendingInvitation && Find(cache)!.PlayerId == PlayerId;

    /// <summary>Removes the request after it was answered. Another one of the same player still waits.</summary>
    public void Forget(MetagameTeamCache cache)
    {
        if (Type == TeamUpRequestType.JoinTeam)
            cache.ForgetWish(PlayerId);
        else
            cache.SetTeamUpInvitationConsumed(PlayerId);
    }

    private static TeamRequest Read(Protos.Team team, string? ownId)
    {
        var owner = team.Members.FirstOrDefault(member => member.Id == team.OwnerId) ?? team.Members.FirstOrDefault(member => member.Id != ownId);
        var type = GameModeExtensions.GetModeFromString(team.GameMode);
        return new TeamRequest(
            TeamUpRequestType.Invite, team.OwnerId, owner?.Name ?? "", owner?.Score ?? 0, team.Id,
            Modes.GetGameModeAssetsList(type).GameModeTeamTypeLocalizationKey is { Length: > 0 } key ? key : "game_mode_slot_team",
            [.. team.Members.Where(member => member != owner && member.Id != ownId && member.Status != TeamMemberStatus.Invited).Select(static member => new TeamFace(member.Name, member.IsSubscriber, member.Score, FindFace(member)))])
        {
            Face = owner == null ? null : FindFace(owner),
            IsSubscriber = owner is { IsSubscriber: true },
        };
    }

    private static Sprite? FindFace(Protos.TeamMember member)
    {
        var animal = Animals.Find(member.ActiveChar, member.ActiveCharSkin);
        return animal.Exists() ? animal.CharFace : null;
    }
}

/// <summary>A player of the team, as the popup shows them.</summary>
public sealed record TeamFace(string Name, bool IsSubscriber, int Trophies, Sprite? Icon);
