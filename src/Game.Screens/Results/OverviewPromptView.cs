using System.Globalization;
using Engine.Ui;

namespace Game.Screens.Results;

/// <summary>A player in the overview of a match.</summary>
public sealed record OverviewPromptPanelModel(string PlayerName, string ClanName, string Score, Sprite? CharIcon)
{
    public bool IsMvp { get; init; }
    public bool IsSubscriber { get; init; }
    public bool IsCurrentPlayer { get; init; }
    public bool IsCurrentPlayerTeam { get; init; }

    /// <summary>Sends a friend request; null for players who are friends already.</summary>
    public Action? InviteFriend { get; init; }

    public bool CanInvite => InviteFriend != null;
}

/// <summary>Compares two teams at the end of their match. The player's own team is the blue one.</summary>
public sealed partial class OverviewPromptView : UiBehaviour
{
    [Bind] public partial IReadOnlyList<OverviewPromptPanelModel> BlueTeam { get; private set; } = [];
    [Bind] public partial IReadOnlyList<OverviewPromptPanelModel> RedTeam { get; private set; } = [];
    [Bind] public partial long BlueTeamScore { get; set; }
    [Bind] public partial long RedTeamScore { get; set; }

    [Bind] public string BlueResult => ResultKey(BlueTeamScore, RedTeamScore);
    [Bind] public string RedResult => ResultKey(RedTeamScore, BlueTeamScore);

    /// <param name="players">The players of both teams, in any order.</param>
    public void Setup(IEnumerable<OverviewPromptPanelModel> players, long blueTeamScore, long redTeamScore)
    {
        var teams = players.ToLookup(static player => player.IsCurrentPlayerTeam);
        (BlueTeam, RedTeam, BlueTeamScore, RedTeamScore) = ([.. teams[true]], [.. teams[false]], blueTeamScore, redTeamScore);
    }

    private static string ResultKey(long own, long other) => own > other ? "game_result_victory" : own < other ? "game_result_defeat" : "game_result_draw";
}

/// <summary>The row of a player in the overview of a match.</summary>
public sealed partial class OverviewPromptPanelView : UiBehaviour
{
    [Bind] public partial OverviewPromptPanelModel? Model { get; set; }

    [Handler] private void Invite() => Model?.InviteFriend?.Invoke();
}

/// <summary>A banner in the colour of a rank: gold, silver, bronze, and a fourth one for all others.</summary>
public sealed partial class RankingBannerView : UiBehaviour
{
    /// <summary>The looks of the first ranks, and at the end that of all others.</summary>
    [Field] private List<PanelLook> _looks = [];

    [Bind] public partial uint Placement { get; set; }

    /// <summary>Replaces the number, as in "7%".</summary>
    [Bind] public partial string Text { get; set; } = "";

    /// <summary>The label; a dash for a player without a rank.</summary>
    [Bind] public string Label => Text.Length > 0 ? Text : Placement > 0 ? Placement.ToString("N0", CultureInfo.InvariantCulture) : "-";

    [Bind] public PanelLook Look => _looks[Placement > 0 && Placement < _looks.Count ? (int)Placement - 1 : ^1];
}
