using System.Numerics;
using Engine.Network;
using Game.Match.Input;

namespace Game.Match.Specials;

/// <summary>A special skill that starts, runs or stops, as all that show it hear of it.</summary>
/// <param name="Name">What the special is called among those that show it.</param>
/// <param name="Duration">Seconds.</param>
/// <param name="IsLocalPlayer">The player of this program uses it; whoever receives the record finds out.</param>
/// <param name="TargetNetId">Whom it is aimed at; -1 for nobody.</param>
/// <param name="DirAngle">Where it is aimed; see <see cref="MoveDir"/>.</param>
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
    [property: Wire(WireForm.None)] byte DirAngle = 0)
{
    /// <summary>Stands where nobody needs to know whose special it is.</summary>
    public const uint NoPlayer = 1024;

    /// <summary>The direction on the ground, of length 1.</summary>
    public Vector2 MoveDir
    {
        get => PackedDirection.Unpack(DirAngle);
        init => DirAngle = PackedDirection.PackShare(value);
    }
}
