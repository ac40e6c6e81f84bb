using Engine.Ui;
using Game.Account.Modes;
using Game.Metagame.Teams;
using Game.Screens.Characters;
using Game.Screens.Modes;
using Protos;

namespace Game.Screens.Teams;

/// <summary>What one player wants of another.</summary>
public enum TeamUpRequestType
{
    /// <summary>That he joins his team.</summary>
    Invite,

    /// <summary>To join his.</summary>
    JoinTeam,

    /// <summary>The same, by the code of the team and without asking anybody.</summary>
    TeamCode,
}

/// <summary>Somebody wants to play together.</summary>
/// <param name="PlayerId">Who that is.</param>
/// <param name="TeamId">The team that would have one more.</param>
/// <param name="Members">All who are in that team already, as far as they are worth showing.</param>
public sealed partial record TeamRequest(TeamUpRequestType Type, string PlayerId, string PlayerName, int Trophies, string TeamId, string ModeKey, IReadOnlyList<TeamFace> Members)
{
    [Dependency] private static partial AnimalLooks Animals { get; }
    [Dependency] private static partial GameModesConfigObject Modes { get; }

    /// <summary>What waits for the player's answer just now.</summary>
    public static TeamRequest? Find(MetagameTeamCache cache)
    {
        if (cache.HasPendingInvitation)
            return Read(cache.TeamUpInvitationData ?? cache.ActualTeam.Data, cache.ActualTeam.Me?.Id);

        return cache.AskToJoinData is { } wish
            ? new TeamRequest(TeamUpRequestType.JoinTeam, wish.RequesterPlayerId, wish.RequesterPlayerName, (int)wish.Trophies, cache.ActualTeam.Id, "", [])
            : null;
    }

    /// <summary>Whoever wants it waits for an answer, even if somebody else has his turn before.</summary>
    public bool IsPending(MetagameTeamCache cache) => Type == TeamUpRequestType.JoinTeam ? cache.IsAskingToJoin(PlayerId) : cache.HasPendingInvitation && Find(cache)!.PlayerId == PlayerId;

    private static TeamRequest Read(Protos.Team team, string? ownId)
    {
        var owner = team.Members.FirstOrDefault(member => member.Id == team.OwnerId) ?? team.Members.FirstOrDefault(member => member.Id != ownId);
        var type = GameModeExtensions.GetModeFromString(team.GameMode);
        return new TeamRequest(
            TeamUpRequestType.Invite, team.OwnerId, owner?.Name ?? "", owner?.Score ?? 0, team.Id,
            Modes.GetGameModeAssetsList(type).GameModeTeamTypeLocalizationKey is { Length: > 0 } key ? key : "game_mode_slot_team",
            [.. team.Members.Where(member => member.Id != ownId && member.Status != TeamMemberStatus.Invited).Select(static member => new TeamFace(member.Name, FindFace(member)))]);
    }

    private static Sprite? FindFace(Protos.TeamMember member)
    {
        var animal = Animals.Find(member.ActiveChar, member.ActiveCharSkin);
        return animal.Exists() ? animal.CharFace : null;
    }
}

/// <summary>One of those with whom the player would play.</summary>
public sealed record TeamFace(string Name, Sprite? Icon);
