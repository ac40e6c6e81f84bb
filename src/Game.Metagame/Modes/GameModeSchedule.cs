using Game.Account.AbTests;
using Game.Account.Modes;
using Game.Platform.Preferences;

namespace Game.Metagame.Modes;

/// <summary>The game modes that the play menu offers now and next.</summary>
public sealed partial class GameModeSchedule
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    public IReadOnlyList<MetagameGameModeSlot> Slots => Config.GetSlots(Caches.RemoteAbTestCache.GetGameSlotsAbGroup());

    private MetagameGameModeConfig Config => Caches.Account.Config.GameModeConfig;

    private long Now => Caches.Clock.Now();

    /// <summary>True if the slot is closed because the player's league is too low or a feature is not unlocked.</summary>
    public bool IsLocked(MetagameGameModeSlot slot) => !GameModeRules.IsOpen(Caches.Account, slot);

    /// <summary>The open slot in which this mode is played now; null if there is none.</summary>
    public MetagameGameModeSlot? FindOpen(GameModeType mode) => Slots.FirstOrDefault(slot => slot.GetActiveGameMode(Now)?.Type == mode && !IsLocked(slot));

    public GameModeTag? GetGameModeTag(MetagameGameModeSlot slot)
    {
        if (slot.GetActiveGameMode(Now) == null)
            return null;

        if (slot.IsEverNew(Now)
            && slot.HasNewGameMode(Now, PlayerPreferences.GetLastSeenGameModeSlotInstance(slot.Key), Caches.PlayerCache.MaxLeague, IsFeatureEnabled(slot)))
            return GameModeTag.New;

        return slot.TimeUntilActiveGameModeEnds(Now) is >= 1 and var left && left <= Config.LastChanceInSeconds ? GameModeTag.LastChance : null;
    }

    /// <summary>The time until the active mode ends or the next one begins; null if the slot never changes.</summary>
    public TimeSpan? GetGameModeCountdown(MetagameGameModeSlot slot) =>
        slot.HasCountdown(Now) ? TimeSpan.FromSeconds(slot.GetActiveGameMode(Now) != null ? slot.TimeUntilActiveGameModeEnds(Now) : slot.TimeUntilNextGameModeBegins(Now)) : null;

    /// <summary>Marks the slot's active mode as seen, so that it is not tagged as new again.</summary>
    public void SeeGameMode(MetagameGameModeSlot slot)
    {
        if (slot.GetActiveGameMode(Now) is { } active)
            PlayerPreferences.SetLastSeenGameModeSlotInstance(slot.Key, (int)active.StartsAt);
    }

    private bool IsFeatureEnabled(MetagameGameModeSlot slot) => Caches.UnlockedFeaturesCache.IsFeatureEnabled(slot.Requirements?.FeatureUnlocked);
}
