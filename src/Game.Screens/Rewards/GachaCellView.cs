using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Widgets;

namespace Game.Screens.Rewards;

/// <summary>A reward with its name and, for tokens, the progress to the next level: <c>&lt;GachaCellView reward="{this}"/&gt;</c>.</summary>
public sealed partial class GachaCellView : ExplainedTile
{
    private const float SecondsToLook = 0.7f;
    private const float RisesFrom = -200, RiseSeconds = 0.24f;

    /// <summary>Seconds by which each card appears later than the one before.</summary>
    private const float SecondsBetweenCards = 0.05f;

    private Tween _rising;

    [Part] private TokenProgressBarView _bar = null!;
    [Part] private CanvasGroup _veil = null!;

    [Field] private PanelLook? _regularLook;
    [Field] private PanelLook? _newLook;
    [Field] private PanelLook? _upgradedLook;

    [Bind] public partial CeremonyReward? Reward { get; set; }

    [Bind] public PanelLook? Look => Reward is { IsNew: true } ? _newLook : Reward is { IsUpgraded: true } ? _upgradedLook : _regularLook;
    [Bind] public string FlagKey => Reward is { IsNew: true } ? "new_with_exclamation" : Reward is { IsUpgraded: true } ? "level_up" : "";

    protected override void OnEnable() => OnRewardChanged();

    protected override void Explain()
    {
        if (Reward is { } reward)
            TooltipView.Explain(RectTransform, reward.Title, reward.Use);
    }

    private void Grow(CeremonyReward reward)
    {
        _bar.HasRisen = reward.IsUpgraded;
        _bar.UpgradingAnimationFinished();
        SoundsManager.Play(reward.IsUpgraded ? SoundType.LevelUpgradeGain : SoundType.ChestToken, SceneObject);
    }

    /// <summary>Lets the card rise to its position, after those before it.</summary>
    private void Rise(int place)
    {
        var delay = place * SecondsBetweenCards;
        _rising.Kill();
        (RectTransform.AnchoredPosition, _veil.Alpha) = (new Vector2(0, RisesFrom), 0);
        _rising = Tween.Sequence()
            .Insert(delay, RectTransform.TweenAnchoredMove(Vector2.Zero, RiseSeconds).Ease(Ease.OutBack, 1.2f))
            .Insert(delay, _veil.TweenFade(1, RiseSeconds).Ease(Ease.OutCubic))
            .For(SceneObject);
    }

    partial void OnRewardChanged()
    {
        if (!_bar.Exists() || Reward is not { } reward)
            return;

        Rise(reward.Place);
        Tween.Kill(this);
        if (!reward.HasBar)
            return;

        _bar.HasRisen = false;
        if (reward.IsFinished)
            _bar.SetMaxLevel();
        else
            _bar.Setup(reward.Before, reward.Needed, showArrowAnimation: true);

        // The tile already shows the amount. The bar only grows, so that its own label does not cover the name.
        _bar.GainedTokens = reward.Won;
        if (!reward.IsFinished || reward.IsUpgraded)
            Tween.After(SecondsToLook + reward.Place * SecondsBetweenCards, () => Grow(reward)).For(this);
    }
}

/// <summary>The rewards of an animal, or all rewards that belong to no animal.</summary>
public sealed partial record GachaCellList(string CharId, IReadOnlyList<CeremonyReward> Rewards)
{
    [Bind] public IReadOnlyList<CeremonyReward> Cells => Rewards;
}

/// <summary>A row with one or more groups of rewards.</summary>
public sealed partial record GachaRow(IReadOnlyList<GachaCellList> Lists)
{
    /// <summary>Height of the room for rows in a wide window, in design units.</summary>
    public const float RoomHeight = 820;

    private const int LongestSingleRow = 6;
    private const float CellWidth = 264, GroupWidth = 70, RoomWidth = 2060, RowHeight = 410;
    private const float LargestSize = 1.5f, LargestUprightSize = 2.4f;

    [Bind] public IReadOnlyList<GachaCellList> Groups => Lists;

    public int Cells => Lists.Sum(static list => list.Rewards.Count);

    /// <summary>Groups rewards by the animals that get them, in as many rows as show them largest.</summary>
    public static IReadOnlyList<GachaRow> Arrange(IEnumerable<CeremonyReward> rewards, float height = RoomHeight)
    {
        GachaCellList[] groups = [.. from reward in rewards group reward by reward.Receiver into same orderby same.Key.Length == 0 select new GachaCellList(same.Key, [.. same])];
        foreach (var (place, reward) in groups.SelectMany(static group => group.Rewards).Index())
            reward.Place = place;

        var count = groups.Sum(static group => group.Rewards.Count);
        var rows = Enumerable.Range(count > LongestSingleRow ? 2 : 1, Math.Max(count, 1)).MaxBy(rows => Fit(rows, GetLength(count, rows) * CellWidth + GroupWidth, height));
        var (arranged, left) = (new List<List<GachaCellList>>(), 0);
        foreach (var (charId, cells) in groups)
        {
            // A group that does not fit into a row is continued in the next one.
            for (var place = 0; place < cells.Count;)
            {
                if (left == 0)
                {
                    arranged.Add([]);
                    left = GetLength(count, rows);
                }

                var fitting = Math.Min(left, cells.Count - place);
                arranged[^1].Add(new GachaCellList(charId, [.. cells.Skip(place).Take(fitting)]));
                (place, left) = (place + fitting, left - fitting);
            }
        }

        return [.. arranged.Select(static lists => new GachaRow(lists))];
    }

    /// <summary>The scale of the rows: the fewer cards there are, the larger they show.</summary>
    public static Vector3 Fit(IReadOnlyList<GachaRow> rows, float height = RoomHeight) =>
        new(Fit(rows.Count, rows.Select(static row => row.Cells * CellWidth + row.Lists.Count * GroupWidth).DefaultIfEmpty().Max(), height));

    private static float Fit(int rows, float width, float height)
    {
        var largest = Math.Clamp(LargestSize * height / RoomHeight, LargestSize, LargestUprightSize);
        return MathF.Min(MathF.Min(largest, RoomWidth / width), height / (rows * RowHeight));
    }

    private static int GetLength(int cells, int rows) => (cells + rows - 1) / rows;
}

/// <summary>A row of rewards: <c>&lt;GachaRowView row="{this}"/&gt;</c>.</summary>
public sealed partial class GachaRowView : UiBehaviour
{
    [Bind] public partial GachaRow? Row { get; set; }

    /// <inheritdoc cref="GachaCellView.Explains"/>
    [Bind] public partial bool Explains { get; set; }
}
