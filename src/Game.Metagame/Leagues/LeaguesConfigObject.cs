using System.Numerics;
using Engine.Ui;

namespace Game.Metagame.Leagues;

/// <summary>The appearance of the leagues, by number.</summary>
public sealed partial class LeaguesConfigObject : DataAsset
{
    [Field] private List<LeagueObject> _leagues = [];

    /// <summary>The appearance of a league; null if it does not exist.</summary>
    public LeagueObject? GetLeagueObject(int index) => _leagues.ElementAtOrDefault(index);
}

/// <summary>The appearance of a league.</summary>
public sealed partial class LeagueObject
{
    private static readonly Color Night = new(0.17f, 0.11f, 0.29f);

    /// <summary>The badge, with space for the league's number.</summary>
    [Field] public Sprite Sprite { get; private set; } = null!;

    [Field] public Color NumberColor { get; private set; }

    /// <summary>The main colour of the league.</summary>
    [Field] public Color Color { get; private set; }

    /// <summary>The main colour at night.</summary>
    public Color DarkColor => Color.Lerp(Color, Night, 0.55f);

    /// <summary>The distant hills of the league's landscape.</summary>
    [Field, Bind] public Sprite? Far { get; private set; }

    /// <summary>The near hills, behind the trophy road.</summary>
    [Field, Bind] public Sprite? Near { get; private set; }

    /// <summary>Things between the distant and the near hills.</summary>
    [Field, Bind] public List<LeagueThing> Trees { get; private set; } = [];

    /// <summary>Plants in front of the trophy road.</summary>
    [Field, Bind] public List<LeagueThing> Plants { get; private set; } = [];

    /// <summary>The sky of the landscape.</summary>
    [Field, Bind] public PanelLook? Sky { get; private set; }

    [Field, Bind] public PanelLook? Ground { get; private set; }
}

/// <summary>A picture in the landscape of a league.</summary>
public sealed partial class LeagueThing
{
    [Field, Bind] public Sprite? Picture { get; private set; }

    /// <summary>The middle of its lower edge, relative to the lower left corner of the landscape.</summary>
    [Field, Bind] public Vector2 Place { get; private set; }

    /// <summary>Width and height.</summary>
    [Field, Bind] public Vector2 Size { get; private set; }

    /// <summary>A copy, moved to the right.</summary>
    public LeagueThing Move(float distance) => new() { Picture = Picture, Place = Place with { X = Place.X + distance }, Size = Size };
}
