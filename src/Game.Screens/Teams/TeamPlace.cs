using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Metagame.Teams;
using Game.Screens.Characters;
using Game.Screens.Friends;
using Protos;
using TeamMember = Game.Metagame.Teams.TeamMember;

namespace Game.Screens.Teams;

/// <summary>One place of the player's team: his own, a mate's, or one that is free.</summary>
/// <param name="Index">The player's own is 0.</param>
public sealed partial record TeamPlace(int Index)
{
    [Dependency] private static partial FriendBalloonStatus Looks { get; }

    /// <summary>None where nobody stands.</summary>
    public CharacterObject? Animal { get; init; }

    public SkillObject? Weapon { get; init; }

    /// <summary>Who stands there, as his team knows him; none for a player who has no team.</summary>
    public TeamMember? Member { get; init; }

    /// <summary>How renowned the animal is.</summary>
    public PrestigeTitle Prestige { get; init; }

    public int Trophies { get; init; }

    public int MaxTrophies { get; init; }

    /// <summary>The part of the animal's mastery road on which it is.</summary>
    public (int From, int To) Tier { get; init; } = (0, 1);

    /// <summary>What waits at the end of it.</summary>
    public Sprite? Prize { get; init; }

    public int PrizesToRedeem { get; init; }

    /// <summary>All there is to tell of the player's own animal, once he knows the game.</summary>
    public ShownCharacter? Character { get; init; }

    /// <summary>The face of whoever is there.</summary>
    public Sprite? Face => Animal.Exists() ? Animal.CharFace : null;

    /// <summary>Somebody can be invited.</summary>
    public bool IsFree { get; init; }

    /// <summary>Nobody can come there before the player has gone elsewhere.</summary>
    public bool IsPale { get; init; }

    public float Alpha => IsPale ? 0.5f : 1;

    /// <summary>A friend who is there and could come along.</summary>
    public string Suggestion { get; init; } = "";

    public int TierMin => Tier.From;
    public int TierMax => Tier.To;

    public bool IsMate => Member is { IsLocalPlayer: false };

    public string Name => IsMate ? Member!.Name : "";

    public bool IsOwner => Member is { IsTeamOwner: true } && HasTeam;

    /// <summary>The team has room for more than one.</summary>
    public bool HasTeam { get; init; }

    public bool IsOffline => IsMate && Member!.OnlineStatus == OnlineStatus.Offline;

    /// <summary>What the balloon says; empty for none. Of himself, the player only sees that he is ready.</summary>
    public string StatusKey => Member is not { } member || !HasTeam ? ""
        : IsOffline ? FriendBalloonStatus.KeyOffline
        : member.Status switch
        {
            TeamMemberStatus.Ready => FriendBalloonStatus.KeyReady,
            TeamMemberStatus.NotReady when IsMate && member.OnlineStatus == OnlineStatus.Battle => FriendBalloonStatus.KeyInMatch,
            TeamMemberStatus.NotReady when IsMate => FriendBalloonStatus.KeyNotReady,
            TeamMemberStatus.Invited when IsMate => FriendBalloonStatus.KeyInvited,
            _ => "",
        };

    public Color StatusColor => Member?.Status switch
    {
        TeamMemberStatus.Ready => Looks.ReadyColor,
        TeamMemberStatus.Invited => Looks.InvitedColor,
        _ => Looks.DefaultColor,
    };

    public Color StatusTextColor => IsOffline ? Looks.OfflineTextColor : Member?.Status switch
    {
        TeamMemberStatus.Ready => Looks.ReadyTextColor,
        TeamMemberStatus.Invited => Looks.InvitedTextColor,
        _ => Looks.DefaultTextColor,
    };
}
