using System.Numerics;
using Engine.Network;
using Game.Match.Input;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Describes a special that starts, runs or stops, for the components that show it.</summary>
/// <param name="Name">The name by which these components recognise the special.</param>
/// <param name="Duration">Duration in seconds.</param>
/// <param name="IsLocalPlayer">Whether the local player uses it. Not sent, but set by the receiver.</param>
/// <param name="TargetNetId">The network id of the target; -1 for none.</param>
/// <param name="DirAngle">The packed direction; see <see cref="MoveDir"/>.</param>
/// <param name="StartTick">The tick of the description, for clients that receive the player later; 0 for a special that begins or ends now.</param>
[Wire]
public readonly partial record struct SpecialProperties(
    string? Name,
    int Damage = -1,
    float Duration = -1,
    bool IsLocalPlayer = false,
    float Radius = 0,
    float Angle = 0,
    float Range = 0,
    uint PlayerNetId = SpecialProperties.NoPlayer,
    Vector3 Position = default,
    bool IsPrimal = false,
    float TravelTime = 0,
    bool IsPlayerDead = false,
    float Height = 0,
    int TargetNetId = -1,
    float Speed = 0,
    int Level = 0,
    [property: Wire(WireForm.None)] byte DirAngle = 0,
    [property: Wire(WireForm.None)] int StartTick = 0)
{
    /// <summary>The network id for specials whose player does not matter.</summary>
    public const uint NoPlayer = 1024;

    /// <summary>A number with its own meaning for each special, such as its present stage.</summary>
    /// <remarks>It is sent in place of the damage, which these specials do not show.</remarks>
    public int Detail
    {
        get => Damage;
        init => Damage = value;
    }

    /// <summary>The part of the duration that remains, in seconds.</summary>
    public float SecondsLeft => StartTick == 0 ? Duration : Duration - (GameCore.Tick - StartTick) / (float)GameConstants.TicksPerSecond;

    /// <summary>The direction on the ground as a unit vector.</summary>
    public Vector2 MoveDir
    {
        get => PackedDirection.Unpack(DirAngle);
        init => DirAngle = PackedDirection.PackShare(value);
    }
}
