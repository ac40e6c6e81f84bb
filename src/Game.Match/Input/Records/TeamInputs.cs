using System.Numerics;
using Engine.Network;

namespace Game.Match.Input;

/// <summary>The player points something out to the team.</summary>
/// <param name="Position">The place on the ground.</param>
/// <param name="NotifyType">What is there.</param>
[Input(InputType.NotifyTeam, IsRelayed = false), Wire]
public sealed partial record NotifyTeamInput(Vector2 Position, [Wire(WireForm.Byte)] NotifyTeamType NotifyType) : GameInput;

/// <summary>The player shows a sticker.</summary>
/// <param name="Type">The sticker's key.</param>
/// <param name="Duration">For how many milliseconds.</param>
[Input(InputType.Sticker, IsReliable = false), Wire]
public sealed partial record StickerGameInput(string? Type, short Duration) : GameInput
{
    /// <summary>Opponents do not see it.</summary>
    public bool OnlyForTeam() => IsForTeam(Type);

    internal static bool IsForTeam(string? sticker) => sticker?.Contains("team", StringComparison.Ordinal) == true;
}

/// <summary>The player shows a sticker while all choose where to land.</summary>
/// <param name="Type">The sticker's key.</param>
[Input(InputType.LandingSticker, IsRelayed = false, IsReliable = false), Wire]
public sealed partial record LandingStickerGameInput(string? Type) : GameInput
{
    /// <inheritdoc cref="StickerGameInput.OnlyForTeam"/>
    public bool OnlyForTeam() => StickerGameInput.IsForTeam(Type);
}

/// <summary>The player chooses where to land.</summary>
/// <param name="Place">The place on the ground.</param>
[Input(InputType.LandingPosition, IsRelayed = false), Wire]
public sealed partial record LandingPositionInput(Vector2 Place) : GameInput
{
    public Vector3 Position => new(Place.X, 0, Place.Y);
}
