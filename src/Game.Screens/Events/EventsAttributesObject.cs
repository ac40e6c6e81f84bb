using Engine.Ui;
using Game.Account.Events;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Events;

/// <summary>The look of a special event. Its pictures are referenced by name, because they may be published together with the event.</summary>
public sealed partial class EventAttributes
{
    [Dependency] private static partial RewardPictures Pictures { get; }

    [Field, TextKey] public string EventNameLocalizationKey { get; set; } = EventsAttributesObject.DefaultLocalizationKey;

    [Field] private string _flag = "";
    [Field] private string _completed = "";
    [Field] private string _selected = "";
    [Field] private string _available = "";
    [Field] private string _background = "";
    [Field] private string _card = "";
    [Field] private string _cardIcon = "";

    [Field] public Color DefaultCaseIconColor { get; set; } = Color.White;

    /// <summary>A published picture; none until it has been downloaded.</summary>
    public Sprite? EventFlagIcon => Pictures.Find(_flag);

    public Sprite? EventCompletedIcon => Pictures.Find(_completed);
    public Sprite? EventSelectedIcon => Pictures.Find(_selected);
    public Sprite? EventAvailableIcon => Pictures.Find(_available);
    public Sprite? Background => Pictures.Find(_background);
    public Sprite? EventCardBackgroundImage => Pictures.Find(_card);
    public Sprite? EventCardIconImage => Pictures.Find(_cardIcon);
}

/// <summary>The looks of special events, by their pack.</summary>
public sealed partial class EventsAttributesObject : DataAsset
{
    public const string Default = "event_default";
    public const string DefaultLocalizationKey = "special_event";

    [Field] private Dictionary<string, EventAttributes> _events = [];

    public EventAttributes GetAttributes(string eventPack) => _events.GetValueOrDefault(eventPack) ?? _events[Default];
}

/// <summary>The pictures for the tasks of events.</summary>
public sealed partial class EventTasksIconsConfig : DataAsset
{
    [Dependency] private partial RewardPictures Pictures { get; }

    [Field] private Dictionary<EventTasks, Sprite> _data = [];

    public Sprite? GetEventTaskIcon(EventTask task)
    {
        var character = task.FindCharacter(Pictures.Characters);
        var chest = task.Type == EventTaskRules.OpenChest ? Pictures.Find(task.ChestType) : null;
        return character.Exists() ? character : chest.Exists() ? chest : _data.GetValueOrDefault(task.GetKind());
    }
}
