using Protos;

namespace Game.Match.Players;

/// <summary>The place and the victim of a kill.</summary>
/// <param name="Biome">The biome in which the killer stood.</param>
/// <param name="OtherBiome">The biome in which the victim stood.</param>
/// <param name="OtherCharID">The victim's character.</param>
/// <param name="OtherOnRedzone">Whether the victim stood in the red zone.</param>
public readonly record struct PlayerStatsKillData(string Biome, string OtherBiome, string OtherCharID, bool OtherOnRedzone)
{
    public static PlayerStatsKillData Parse(string text)
    {
        var parts = text.Split('|', 4);
        return new(parts[0], parts.ElementAtOrDefault(1) ?? "", parts.ElementAtOrDefault(2) ?? "", parts.ElementAtOrDefault(3) == "True");
    }

    public PlayerStatsKill GetProto() => new() { Biome = Biome, OtherBiome = OtherBiome, OtherCharID = OtherCharID, OtherOnRedzone = OtherOnRedzone };

    /// <summary>The format in which clients receive it.</summary>
    public override string ToString() => $"{Biome}|{OtherBiome}|{OtherCharID}|{OtherOnRedzone}";
}
