using Engine.Ui;
using Game.Account.TowerOfFortune;
using Protos;

namespace Game.Screens.TowerOfFortune;

/// <summary>Where a floor on the track is, seen from the player.</summary>
public enum ZoneState
{
    /// <summary>Above him.</summary>
    Locked,

    /// <summary>He stands there.</summary>
    Unlocked,

    /// <summary>He has been there.</summary>
    Passed,
}

/// <summary>A floor on the track beside the doors.</summary>
/// <param name="Path">The door through which the player has left it, from 0; below that, he has not.</param>
public sealed record ToFZone(TowerOfFortuneFloor Floor, ZoneState State, int Path)
{
    private const int Shown = 4;

    /// <summary>The floors around the player, the highest first: the one that he has left, his own, and those above as far as there are any.</summary>
    /// <param name="path">The door through which he has come.</param>
    public static IReadOnlyList<ToFZone> Around(TofInstance tower, int floor, int path)
    {
        var lowest = Math.Max(0, floor - 1);
        return
        [
            .. Enumerable.Range(lowest, Math.Min(Shown, tower.NumberOfFloors - lowest)).Reverse().Select(number => new ToFZone(
                tower.GetFloor(number), number > floor ? ZoneState.Locked : number == floor ? ZoneState.Unlocked : ZoneState.Passed, number < floor ? path : -1)),
        ];
    }
}

/// <summary>Shows a floor on the track: <c>&lt;ToFZoneRenderer zone="{this}"/&gt;</c>.</summary>
public sealed partial class ToFZoneRenderer : UiBehaviour
{
    /// <summary>The signs of the doors, from the left.</summary>
    [Field] private Sprite[] _paths = [];

    [Field] private PanelLook? _tileRegular, _tileSafe, _tilePassed;

    [Bind] public partial ToFZone? Zone { get; set; }

    [Bind] public string Number => $"{Zone?.Floor.DisplayNumber}";
    [Bind] public PanelLook? Look => IsSafe ? _tileSafe : Zone?.State == ZoneState.Passed ? _tilePassed : _tileRegular;

    /// <summary>No guard is there.</summary>
    [Bind] public bool IsSafe => Zone is { Floor.HasGuard: false };

    [Bind] public bool IsHere => Zone?.State == ZoneState.Unlocked;

    /// <summary>The sign of the door through which the player has left.</summary>
    [Bind] public Sprite? Path => Zone?.Path >= 0 ? _paths[Zone.Path] : null;
}
