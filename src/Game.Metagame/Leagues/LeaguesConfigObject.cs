using System.Numerics;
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

    /// <summary>The hills of the league's land, far away and behind the way.</summary>
    [Field, Bind] public Sprite? Far { get; private set; }

    /// <inheritdoc cref="Far"/>
    [Field, Bind] public Sprite? Near { get; private set; }

    /// <summary>What stands between them.</summary>
    [Field, Bind] public List<LeagueThing> Trees { get; private set; } = [];

    /// <summary>What grows before the way.</summary>
    [Field, Bind] public List<LeagueThing> Plants { get; private set; } = [];

    /// <summary>The sky there, above and at the horizon.</summary>
    [Field, Bind] public PanelLook? Sky { get; private set; }

    [Field, Bind] public PanelLook? Ground { get; private set; }
}

/// <summary>Something that stands in the land of a league.</summary>
public sealed partial class LeagueThing
{
    [Field, Bind] public Sprite? Picture { get; private set; }

    /// <summary>The middle of its foot, from the lower left corner of the land.</summary>
    [Field, Bind] public Vector2 Place { get; private set; }

    /// <summary>Its height and width.</summary>
    [Field, Bind] public Vector2 Size { get; private set; }

    /// <summary>The same farther to the right.</summary>
    public LeagueThing Move(float distance) => new() { Picture = Picture, Place = Place with { X = Place.X + distance }, Size = Size };
}
