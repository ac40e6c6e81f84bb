using Engine.Ui;
using Game.Account.Modes;
using Game.Metagame.Events;
using Game.Metagame.Modes;
using Game.Platform.Texts;
using Game.Screens.Events;
using Protos;

namespace Game.Screens.Modes;

/// <summary>The special event as a way to play, beside the slots of the play menu.</summary>
/// <param name="IsChosen">The player's team plays it.</param>
public sealed partial record GameModeEventCell(MetagameGameModeSlot Slot, Event Event, GameModeSlotState State, bool IsChosen)
{
    [Dependency] private static partial GameModeSchedule Schedule { get; }
    [Dependency] private static partial EventsAttributesObject Looks { get; }

    private EventAttributes Attributes => Looks.GetAttributes(Event.Pack);

    [Bind] public string Name => Localize(Attributes.EventNameLocalizationKey);
    [Bind] public string Description => State == GameModeSlotState.Unavailable ? Localize("game_mode_unavailable") : Event.LocalizedDescription();
    [Bind] public Sprite? Background => Attributes.EventCardBackgroundImage;
    [Bind] public Sprite? Icon => Attributes.EventCardIconImage;

    /// <summary>What a match costs.</summary>
    [Bind] public uint EnergyCost => Event.EventEnergy?.EnergyCost ?? 0;

    [Bind] public bool IsUnavailable => State == GameModeSlotState.Unavailable;
    [Bind] public string TagKey => Schedule.GetGameModeTag(Slot) is { } tag ? tag.GetTextKey() : "";

    /// <summary>What the clock counts down to.</summary>
    [Bind, TextKey] public string CountdownKey => State == GameModeSlotState.ComingSoon ? "new_game_mode_in" : "expires_in";
    [Bind] public TimeSpan Countdown => Schedule.GetGameModeCountdown(Slot) ?? default;
}
