using Engine.Ui;

namespace Game.Metagame.Leagues;

/// <summary>What the leagues look like, by their numbers.</summary>
public sealed partial class LeaguesConfigObject : DataAsset
{
    [Field] private List<LeagueObject> _leagues = [];

    /// <summary>None for a league that does not exist.</summary>
    public LeagueObject? GetLeagueObject(int index) => _leagues.ElementAtOrDefault(index);
}

/// <summary>What one league looks like.</summary>
public sealed partial class LeagueObject
{
    /// <summary>The badge, on which there is room for the league's number.</summary>
    [Field] public Sprite Sprite { get; private set; } = null!;

    [Field] public Color NumberColor { get; private set; }

    /// <summary>The colour of the league's part of the trophy road, of which all others there are shades.</summary>
    [Field] private Color _color;

    /// <summary>What one sees far away on the league's part of the trophy road, and what grows beside the way.</summary>
    [Field] public Sprite? Far { get; private set; }

    /// <inheritdoc cref="Far"/>
    [Field] public Sprite? Near { get; private set; }

    /// <summary>The sky there, above and at the horizon.</summary>
    [Field] public PanelLook? Sky { get; private set; }

    [Field] public PanelLook? Ground { get; private set; }

    public LeagueTrophyRoadInfo TrophyRoadInfo => new(_color);
}

/// <summary>The colours of a league's part of the trophy road.</summary>
public readonly record struct LeagueTrophyRoadInfo(Color BackgroundColor)
{
    private static readonly Color Night = new(0.17f, 0.11f, 0.29f);

    public Color BackgroundGradientDark => Color.Lerp(BackgroundColor, Night, 0.55f);
    public Color BackgroundGradientLight => Color.Lerp(BackgroundColor, Color.White, 0.25f);
    public Color ProgressBarColor => Color.Lerp(BackgroundColor, Color.White, 0.45f);

    /// <summary>Up to the season's best trophies.</summary>
    public Color ProgressBarMaxFillColor => Color.Lerp(BackgroundColor, Night, 0.25f);

    public Color ProgressBarTextColor => Color.White;
    public Color ProgressBarDecorationColor => Color.Lerp(BackgroundColor, Color.White, 0.7f);
    public Color FriendBalloonColor => Color.Lerp(BackgroundColor, Color.White, 0.85f);
    public Color PlayerInfoColorPrimary => Color.Lerp(BackgroundColor, Night, 0.4f);
    public Color ItemBackgroundColor => Color.Lerp(BackgroundColor, Night, 0.7f);
    public Color TextColor => Color.Lerp(BackgroundColor, Color.White, 0.9f);
}
