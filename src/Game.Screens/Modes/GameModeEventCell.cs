using Engine.Ui;
using Game.Account.Modes;
using Game.Metagame.Events;
using Game.Metagame.Modes;
using Game.Platform.Texts;
using Game.Screens.Events;
using Protos;

namespace Game.Screens.Modes;

/// <summary>The special event as a mode in the play menu, beside the slots.</summary>
/// <param name="IsChosen">Whether the player's team has selected it.</param>
public sealed partial record GameModeEventCell(MetagameGameModeSlot Slot, Event Event, GameModeSlotState State, bool IsChosen)
{
    [Dependency] private static partial GameModeSchedule Schedule { get; }
    [Dependency] private static partial EventsAttributesObject Looks { get; }

    private EventAttributes Attributes => Looks.GetAttributes(Event.Pack);

    [Bind] public string Name => Localize(Attributes.EventNameLocalizationKey);
    [Bind] public string Description => State == GameModeSlotState.Unavailable ? Localize("game_mode_unavailable") : Event.LocalizedDescription();
    [Bind] public Sprite? Background => Attributes.EventCardBackgroundImage;
    [Bind] public Sprite? Icon => Attributes.EventCardIconImage;

    /// <summary>The energy for a match.</summary>
    [Bind] public uint EnergyCost => Event.EventEnergy?.EnergyCost ?? 0;

    [Bind] public bool IsUnavailable => State == GameModeSlotState.Unavailable;
    [Bind] public string TagKey => Schedule.GetGameModeTag(Slot) is { } tag ? tag.GetTextKey() : "";

    /// <summary>The text that explains the countdown.</summary>
    [Bind, TextKey] public string CountdownKey => State == GameModeSlotState.ComingSoon ? "new_game_mode_in" : "expires_in";
    [Bind] public TimeSpan Countdown => Schedule.GetGameModeCountdown(Slot) ?? default;
}
