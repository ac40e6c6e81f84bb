using System.Numerics;
using Engine.Ui;
using Game.Screens.Clans;
using Game.Screens.Players;

namespace Game.Screens.Rankings;

/// <summary>
/// The rows of a ranking: <c>&lt;RankingTableView board="{Board}"/&gt;</c>. The player's
/// own row sticks to the edge when it is scrolled out of sight.
/// </summary>
public sealed partial class RankingTableView : UiBehaviour
{
    private const float FirstAlpha = 0.6f, SecondsToFade = 0.2f;
    private const float PunchStrength = -0.05f, SecondsToPunch = 0.1f;

    [Dependency] private static partial Screens Screens { get; }

    [Part] private List _rows = null!;
    [Part] private CanvasGroup _ownAbove = null!;
    [Part] private CanvasGroup _ownBelow = null!;

    private Tween _punch;

    [Bind] public partial RankingBoard? Board { get; set; }

    /// <summary>Whether the profiles of other players lead on to their clans.</summary>
    [Field] public bool LeadsToClans { get; set; }

    protected override void Start()
    {
        _rows.Shown += PinOwn;
        _rows.Scroller.Scrolled += (_, _, _) => PinOwn();
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        PinOwn();
    }

    private void PinOwn()
    {
        var scroller = _rows.Scroller;
        var (isAbove, isBelow) = (false, false);
        if (Board?.Own is { } own && scroller.EndDataIndex is >= 0 and var last)
        {
            var (start, end) = own.Index <= last ? scroller.GetCellEdges(own.Index) : (float.MaxValue, float.MaxValue);
            isAbove = start < scroller.ScrollPosition;
            isBelow = end > scroller.ScrollPosition + RectTransform.Size.Y;
        }

        Pin(_ownAbove, isAbove);
        Pin(_ownBelow, isBelow);
        MakeRoom(isBelow ? ((RectTransform)_ownBelow.Transform).SizeDelta.Y + _rows.Spacing.Y : 0);
    }

    /// <summary>Ends the list above the player's own row. At the upper edge the rows pass behind it, since they would jump otherwise.</summary>
    private void MakeRoom(float room)
    {
        var list = _rows.RectTransform;
        if (list.OffsetMin.Y != room)
            list.OffsetMin = list.OffsetMin with { Y = room };
    }

    private void Pin(CanvasGroup row, bool isPinned)
    {
        if (row.SceneObject.ActiveSelf == isPinned)
            return;

        row.SceneObject.SetActive(isPinned);
        if (!isPinned)
            return;

        _punch.Kill();
        (row.Alpha, row.Transform.LocalScale) = (FirstAlpha, Vector3.One);
        row.TweenFade(1, SecondsToFade).For(row);
        _punch = row.Transform.PunchScale(new Vector3(PunchStrength), SecondsToPunch).For(row);
    }

    [Handler] private void MeetOwn() => Meet(Board!.Own!);

    [Handler]
    private void Meet(RankingCellInfo row)
    {
        if (row.IsClan)
            Screens.Open<ClanInfoPopupViewController>(new ClanVisit(row.Id, HasActions: !row.ItsPlayerCell)).Forget();
        else
            Screens.Open<PlayerProfileViewController>(row.Id, profile => profile.ShowsClanInfo = LeadsToClans && !row.ItsPlayerCell).Forget();
    }

    [Handler] private void Retry() => Board!.Load().Forget();
}

/// <summary>A player or clan in a ranking: <c>&lt;RankingScreenCell info="{this}" onClick="Meet"/&gt;</c>.</summary>
public sealed partial class RankingScreenCell : Button
{
    /// <summary>The looks of the first ranks, and at the end that of all others.</summary>
    [Field] private List<PanelLook> _looks = [];

    [Bind] public partial RankingCellInfo? Info { get; set; }

    [Bind] public PanelLook Look => _looks[Info is { Rank: > 0 and var rank } && rank < _looks.Count ? (int)rank - 1 : ^1];
}
