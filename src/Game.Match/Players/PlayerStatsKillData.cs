using Protos;

namespace Game.Match.Players;

/// <summary>Where a kill happened and who it was.</summary>
/// <param name="Biome">Where the killer stood.</param>
/// <param name="OtherBiome">Where the victim stood.</param>
/// <param name="OtherCharID">The victim's character.</param>
/// <param name="OtherOnRedzone">The victim stood in the red zone.</param>
public readonly record struct PlayerStatsKillData(string Biome, string OtherBiome, string OtherCharID, bool OtherOnRedzone)
{
    public static PlayerStatsKillData Parse(string text)
    {
        var parts = text.Split('|', 4);
        return new(parts[0], parts.ElementAtOrDefault(1) ?? "", parts.ElementAtOrDefault(2) ?? "", parts.ElementAtOrDefault(3) == "True");
    }

    public PlayerStatsKill GetProto() => new() { Biome = Biome, OtherBiome = OtherBiome, OtherCharID = OtherCharID, OtherOnRedzone = OtherOnRedzone };

    /// <summary>The form in which clients get it.</summary>
    public override string ToString() => $"{Biome}|{OtherBiome}|{OtherCharID}|{OtherOnRedzone}";
}
