using System.Globalization;
using System.Numerics;
using Engine.Ui;
using Game.Screens.Characters;

namespace Game.Screens.TrophyRoad;

/// <summary>
/// The balloon over the player's place on a road:
/// <c>&lt;TrophyBalloon is="ListMark" place="{Road.Place}" trophies="{Road.ShownTrophies}" animals="{BestAnimals}" onInfo="Explain"/&gt;</c>.
/// A tap shows the animals with the most trophies.
/// </summary>
public sealed partial class TrophyBalloon : Button
{
    /// <summary>The number of animals with room. If there are more, the last place shows how many are missing.</summary>
    private const int Places = 4;

    private const float DigitWidth = 28, MarkWidth = 118, PlaceWidth = 100, EdgeWidth = 24, InfoWidth = 84, Height = 140;

    [Bind] public partial int Trophies { get; set; }

    /// <summary>The animals, those with the most trophies first; empty on the road of a single animal.</summary>
    [Bind] public partial IReadOnlyList<ShownCharacter> Animals { get; set; } = [];

    [Bind] public partial bool IsExpanded { get; private set; }

    [Bind] public IReadOnlyList<ShownCharacter> Best => HasMore ? [.. Animals.Take(Places - 1)] : Animals;
    [Bind] public Vector2 Size => new(MarkWidth + DigitWidth * Math.Max(4, Trophies.ToString("N0", CultureInfo.InvariantCulture).Length), 92);
    [Bind] public bool HasMore => Animals.Count > Places;
    [Bind] public string More => $"+{Animals.Count - Places + 1}";
    [Bind] public int MoreTrophies => Animals.Skip(Places - 1).Sum(static animal => animal.Trophies);
    [Bind] public Vector2 BestSize => new(PlaceWidth * Best.Count, Height - 20);
    [Bind] public Vector2 ListSize => new(PlaceWidth * Math.Min(Animals.Count, Places) + EdgeWidth + InfoWidth, Height);

    /// <summary>Raised by the info button.</summary>
    [Field] public ObjectEvent OnInfo { get; private set; } = new();

    protected override void Act()
    {
        base.Act();
        IsExpanded = !IsExpanded && Animals.Count > 0;
    }

    [Handler] private void Inform() => OnInfo.Invoke();
}
