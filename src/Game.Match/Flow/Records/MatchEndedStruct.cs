/*
 * Carries one player's match result over the network in compact fields. The constructor takes
 * plain ints and narrows some of them by saturation, so an oversized number stops at the limit of
 * its type instead of wrapping. The init setters take the narrow types directly and do not pass
 * through that step. WonChest is computed from the stored chest fields whenever it is read.
 */
using Engine.Network;

namespace Game.Match.Flow;

/// <summary>The result of a match for one player, with its rewards.</summary>
[Wire]
public readonly partial record struct MatchEndedStruct
{
    /// <summary>Clamps numbers that are too large for their wire types.</summary>
    public MatchEndedStruct(
        int rankPosition,
        int kills,
        int animalKills,
        int trophiesDelta,
        int gold,
        string? chest,
        int teamSize,
        int timeSurvivedInSeconds,
        int deltaTrophies,
        int milesRan,
        int milesSwan,
        int medkitsUsed,
        int secondsStandStill,
        string[]? killsData,
        int chestSecondsToOpenOverride,
        int chestUnitsGained,
        int chestUnitsGainNeeded,
        int chestUnitsBonus,
        bool hasMostKills,
        bool isPayingEnergy,
        int gemsSpent,
        int trophiesDeltaBeforeProtection)
    {
        // Saturation stops at 0 and 255: a rank of 300 becomes 255 and -1 becomes 0, where an
        // unchecked cast would give 44 and 255.
        RankPosition = byte.CreateSaturating(rankPosition);
        Kills = byte.CreateSaturating(kills);
        AnimalKills = byte.CreateSaturating(animalKills);
        // A short keeps the sign, so a loss of 30 stays -30, while 40000 becomes 32767.
        TrophiesDelta = short.CreateSaturating(trophiesDelta);
        Gold = short.CreateSaturating(gold);
        Chest = chest;
        TeamSize = teamSize;
        TimeSurvivedInSeconds = timeSurvivedInSeconds;
        // Unlike TrophiesDelta, this is unsigned: a negative argument becomes 0.
        DeltaTrophies = byte.CreateSaturating(deltaTrophies);
        MilesRan = milesRan;
        MilesSwan = milesSwan;
        MedkitsUsed = byte.CreateSaturating(medkitsUsed);
        // The cap of 32767 seconds is a little over nine hours.
        SecondsStandStill = short.CreateSaturating(secondsStandStill);
        KillsData = killsData;
        ChestSecondsToOpenOverride = chestSecondsToOpenOverride;
        ChestUnitsGained = byte.CreateSaturating(chestUnitsGained);
        ChestUnitsGainNeeded = byte.CreateSaturating(chestUnitsGainNeeded);
        ChestUnitsBonus = byte.CreateSaturating(chestUnitsBonus);
        HasMostKills = hasMostKills;
        IsPayingEnergy = isPayingEnergy;
        GemsSpent = gemsSpent;
        TrophiesDeltaBeforeProtection = trophiesDeltaBeforeProtection;
    }

    public byte RankPosition { get; init; }
    public byte Kills { get; init; }
    /// <summary>Kills of players, without guards.</summary>
    public byte AnimalKills { get; init; }
    public short TrophiesDelta { get; init; }
    public short Gold { get; init; }
    /// <summary>The type of the chest that the player won; null or empty for none.</summary>
    public string? Chest { get; init; }
    public int TeamSize { get; init; }
    public int TimeSurvivedInSeconds { get; init; }
    public byte DeltaTrophies { get; init; }
    public int MilesRan { get; init; }
    public int MilesSwan { get; init; }
    public byte MedkitsUsed { get; init; }
    public short SecondsStandStill { get; init; }
    /// <summary>One text for each kill.</summary>
    public string[]? KillsData { get; init; }
    /// <summary>Seconds until the chest can be opened; -1 for the usual time.</summary>
    public int ChestSecondsToOpenOverride { get; init; }
    public byte ChestUnitsGained { get; init; }
    public byte ChestUnitsGainNeeded { get; init; }
    public byte ChestUnitsBonus { get; init; }
    public bool HasMostKills { get; init; }
    public bool IsPayingEnergy { get; init; }
    public int GemsSpent { get; init; }
    /// <summary>The change of trophies before loss protection.</summary>
    public int TrophiesDeltaBeforeProtection { get; init; }

    /// <summary>
    /// Needs both a named chest and enough units: 5 of 5 wins, 3 of 5 does not, and with 0 needed
    /// the name alone decides. ChestUnitsBonus is not added here.
    /// </summary>
    public bool WonChest => !string.IsNullOrWhiteSpace(Chest) && ChestUnitsGained >= ChestUnitsGainNeeded;
}
