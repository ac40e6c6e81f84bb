using System.Numerics;
using Engine.Network;
using Game.Match.Arena;
using Game.Platform.Geometry;

namespace Game.Match.Input;

/// <summary>The player points out a place to the team.</summary>
/// <param name="Position">The place on the ground.</param>
/// <param name="NotifyType">The thing at this place.</param>
[Input(InputType.NotifyTeam, IsRelayed = false), Wire]
public readonly partial record struct NotifyTeamInput(Vector2 Position, [property: Wire(WireForm.Byte)] NotifyTeamType NotifyType) : IGameInput<NotifyTeamInput>;

/// <summary>The player shows a sticker.</summary>
/// <param name="Type">The sticker's key.</param>
/// <param name="Duration">Duration in milliseconds.</param>
[Input(InputType.Sticker, IsReliable = false), Wire]
public readonly partial record struct StickerGameInput(string? Type, short Duration) : IGameInput<StickerGameInput>
{
    public const short UsualDuration = 1500;

    /// <summary>Sets the usual duration, so that no client can show a sticker for longer.</summary>
    public static StickerGameInput Believe(StickerGameInput input, int now, int wait) => input with { Duration = UsualDuration };

    /// <summary>Whether only the player's team sees the sticker.</summary>
    public bool OnlyForTeam() => IsForTeam(Type);

    internal static bool IsForTeam(string? sticker) => sticker?.Contains("team", StringComparison.Ordinal) == true;
}

/// <summary>The player shows a sticker while all players choose their landing places.</summary>
/// <param name="Type">The sticker's key.</param>
[Input(InputType.LandingSticker, IsRelayed = false, IsReliable = false, IsForLobby = true), Wire]
public readonly partial record struct LandingStickerGameInput(string? Type) : IGameInput<LandingStickerGameInput>
{
    /// <inheritdoc cref="StickerGameInput.OnlyForTeam"/>
    public bool OnlyForTeam() => StickerGameInput.IsForTeam(Type);
}

/// <summary>The player chooses a landing place.</summary>
/// <param name="Place">The place on the ground.</param>
[Input(InputType.LandingPosition, IsRelayed = false, IsForLobby = true), Wire]
public readonly partial record struct LandingPositionInput(Vector2 Place) : IGameInput<LandingPositionInput>
{
    /// <summary>The place, limited to the arena even if a client claims another one.</summary>
    public Vector3 Position => Vector2.Clamp(Place, new Vector2(-ArenaRoot.MapSize / 2), new Vector2(ArenaRoot.MapSize / 2)).ToVector3();
}
