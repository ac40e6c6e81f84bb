using Engine.Ui;
using Game.Account.TowerOfFortune;
using Protos;

namespace Game.Screens.TowerOfFortune;

/// <summary>The state of a floor on the track.</summary>
public enum ZoneState
{
    /// <summary>The floor is above the player.</summary>
    Locked,

    /// <summary>The player is on the floor.</summary>
    Unlocked,

    /// <summary>The player has left the floor.</summary>
    Passed,
}

/// <summary>A floor on the track beside the doors.</summary>
/// <param name="Path">Index of the door through which the player has left the floor; below 0 if the player has not.</param>
public sealed record ToFZone(TowerOfFortuneFloor Floor, ZoneState State, int Path)
{
    private const int MostFloors = 4;

    /// <summary>Returns the floors around the player, the highest first: the one below, the player's own, and those above, four in all.</summary>
    /// <param name="path">Index of the door through which the player has left the floor below.</param>
    public static IReadOnlyList<ToFZone> Around(TofInstance tower, int floor, int path)
    {
        var lowest = Math.Max(0, floor - 1);
        return
        [
            .. Enumerable.Range(lowest, Math.Min(MostFloors, tower.NumberOfFloors - lowest)).Reverse().Select(number => new ToFZone(
                tower.GetFloor(number), number > floor ? ZoneState.Locked : number == floor ? ZoneState.Unlocked : ZoneState.Passed, number < floor ? path : -1)),
        ];
    }
}

/// <summary>A floor on the track: <c>&lt;ToFZoneRenderer zone="{this}"/&gt;</c>.</summary>
public sealed partial class ToFZoneRenderer : UiBehaviour
{
    /// <summary>The symbols of the doors, from the left.</summary>
    [Field] private Sprite[] _paths = [];

    [Field] private PanelLook? _tileRegular, _tileSafe, _tilePassed;

    [Bind] public partial ToFZone? Zone { get; set; }

    [Bind] public string Number => $"{Zone?.Floor.DisplayNumber}";
    [Bind] public PanelLook? Look => IsSafe ? _tileSafe : Zone?.State == ZoneState.Passed ? _tilePassed : _tileRegular;

    /// <summary>Whether the floor has no guard.</summary>
    [Bind] public bool IsSafe => Zone is { Floor.HasGuard: false };

    [Bind] public bool IsHere => Zone?.State == ZoneState.Unlocked;

    /// <summary>The symbol of the door through which the player has left the floor.</summary>
    [Bind] public Sprite? Path => Zone?.Path >= 0 ? _paths[Zone.Path] : null;
}
