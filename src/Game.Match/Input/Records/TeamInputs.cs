using System.Numerics;
using Engine.Network;
using Game.Match.Arena;
using Game.Platform.Geometry;

namespace Game.Match.Input;

/// <summary>The player points something out to the team.</summary>
/// <param name="Position">The place on the ground.</param>
/// <param name="NotifyType">What is there.</param>
[Input(InputType.NotifyTeam, IsRelayed = false), Wire]
public readonly partial record struct NotifyTeamInput(Vector2 Position, [property: Wire(WireForm.Byte)] NotifyTeamType NotifyType) : IGameInput<NotifyTeamInput>;

/// <summary>The player shows a sticker.</summary>
/// <param name="Type">The sticker's key.</param>
/// <param name="Duration">For how many milliseconds.</param>
[Input(InputType.Sticker, IsReliable = false), Wire]
public readonly partial record struct StickerGameInput(string? Type, short Duration) : IGameInput<StickerGameInput>
{
    public const short UsualDuration = 1500;

    /// <summary>A sticker in everybody's view goes when all others do.</summary>
    public static StickerGameInput Believe(StickerGameInput input, int now, int wait) => input with { Duration = UsualDuration };

    /// <summary>Opponents do not see it.</summary>
    public bool OnlyForTeam() => IsForTeam(Type);

    internal static bool IsForTeam(string? sticker) => sticker?.Contains("team", StringComparison.Ordinal) == true;
}

/// <summary>The player shows a sticker while all choose where to land.</summary>
/// <param name="Type">The sticker's key.</param>
[Input(InputType.LandingSticker, IsRelayed = false, IsReliable = false), Wire]
public readonly partial record struct LandingStickerGameInput(string? Type) : IGameInput<LandingStickerGameInput>
{
    /// <inheritdoc cref="StickerGameInput.OnlyForTeam"/>
    public bool OnlyForTeam() => StickerGameInput.IsForTeam(Type);
}

/// <summary>The player chooses where to land.</summary>
/// <param name="Place">The place on the ground.</param>
[Input(InputType.LandingPosition, IsRelayed = false), Wire]
public readonly partial record struct LandingPositionInput(Vector2 Place) : IGameInput<LandingPositionInput>
{
    /// <summary>Never outside of the arena, whatever a client claims.</summary>
    public Vector3 Position => Vector2.Clamp(Place, new Vector2(-ArenaRoot.MapSize / 2), new Vector2(ArenaRoot.MapSize / 2)).ToVector3();
}
