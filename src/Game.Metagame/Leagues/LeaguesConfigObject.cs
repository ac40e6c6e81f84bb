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
    private static readonly Color Night = new(0.17f, 0.11f, 0.29f);

    /// <summary>The badge, on which there is room for the league's number.</summary>
    [Field] public Sprite Sprite { get; private set; } = null!;

    [Field] public Color NumberColor { get; private set; }

    /// <summary>The colour of whatever belongs to the league.</summary>
    [Field] public Color Color { get; private set; }

    /// <summary>The same at night.</summary>
    public Color DarkColor => Color.Lerp(Color, Night, 0.55f);

    /// <summary>What one sees far away on the league's part of the trophy road, and what grows beside the way.</summary>
    [Field] public Sprite? Far { get; private set; }

    /// <inheritdoc cref="Far"/>
    [Field] public Sprite? Near { get; private set; }

    /// <summary>The sky there, above and at the horizon.</summary>
    [Field] public PanelLook? Sky { get; private set; }

    [Field] public PanelLook? Ground { get; private set; }
}
