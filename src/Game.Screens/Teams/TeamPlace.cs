using System.Numerics;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Match.WorldHud;
using Game.Metagame.Teams;
using Game.Screens.Characters;
using Game.Screens.Friends;
using Protos;
using TeamMember = Game.Metagame.Teams.TeamMember;

namespace Game.Screens.Teams;

/// <summary>A place in the player's team: the player's own, a mate's, or a free one.</summary>
/// <param name="Index">The position, 0 for the player's own.</param>
public sealed partial record TeamPlace(int Index)
{
    [Dependency] private static partial FriendBalloonStatus Looks { get; }
    [Dependency] private static partial PrestigeConfigObject Titles { get; }

    private const int LastInFront = 2;

    /// <summary>The animal of the player at this place; null for a free place.</summary>
    public CharacterObject? Animal { get; init; }

    public SkillObject? Weapon { get; init; }

    /// <summary>The player at this place as the team knows them; null without a team.</summary>
    public TeamMember? Member { get; init; }

    /// <summary>The animal's prestige title.</summary>
    public PrestigeTitle Prestige { get; init; }

    public bool HasTitle => Prestige != PrestigeTitle.None;

    public Color TitleColor => Titles[Prestige].Color;

    public int Trophies { get; init; }

    public int MaxTrophies { get; init; }

    /// <summary>The trophies of the step before and the step after the animal's place on its mastery road.</summary>
    public (int From, int To) Tier { get; init; } = (0, 1);

    /// <summary>The reward at the end of this interval.</summary>
    public Sprite? Prize { get; init; }

    public int PrizesToRedeem { get; init; }

    /// <summary>Details of the player's own animal; null during the tutorial.</summary>
    public ShownCharacter? Character { get; init; }

    /// <summary>The animal's face.</summary>
    public Sprite? Face => Animal.Exists() ? Animal.CharFace : null;

    /// <summary>Whether the place is free, and another player can be invited.</summary>
    public bool IsFree { get; init; }

    /// <summary>Whether the place is pale: others can join only after the player has selected a mode for teams.</summary>
    public bool IsPale { get; init; }

    public float Alpha => IsPale ? 0.5f : 1;

    /// <summary>The name of a friend who is online and could be invited.</summary>
    public string Suggestion { get; init; } = "";

    /// <summary>Position of this name: below the button in the front row and above it in the back row, so that the other row's buttons do not cover it.</summary>
    public Vector2 SuggestionPosition => new(0, Index > LastInFront ? 166 : 0);

    /// <summary>Position of a mate's status and name: higher in the back row, so that they do not cover those of the front row.</summary>
    public Vector2 SignsPosition => new(0, Index > LastInFront ? 56 : -4);

    public int TierMin => Tier.From;
    public int TierMax => Tier.To;

    public bool IsMate => Member is { IsLocalPlayer: false };

    public string Name => IsMate ? Member!.Name : "";

    public bool IsSubscriber => Member is { ProtosTeamMember.IsSubscriber: true };

    public bool IsOwner => Member is { IsTeamOwner: true } && HasTeam;

    /// <summary>Whether the mode is for teams.</summary>
    public bool HasTeam { get; init; }

    public bool IsOffline => IsMate && Member!.OnlineStatus == OnlineStatus.Offline;

    /// <summary>Key of the balloon's text; empty for none. The player's own balloon shows only that the player is ready.</summary>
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
