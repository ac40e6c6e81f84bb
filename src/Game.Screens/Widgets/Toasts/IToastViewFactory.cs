using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>Makes the short messages that show and end by themselves.</summary>
public interface IToastViewFactory
{
    IShortMessageView CreateShortMessage();
    IMessageView CreateMessage();
    IProgressMessageView CreateMissionProgressMessage();
    IProgressMessageView CreateSagaMapMissionProgressMessage();
    IProgressMessageView CreateBattlePassProgressMessage();
    ILiveEventMessageView CreateLiveEventProgressionMessage();
}

public interface IShortMessageView
{
    void Setup(string message);
}

public interface IMessageView
{
    /// <summary>Shows the text of a key.</summary>
    void Setup(string messageKey, ToastMessageType type);

    /// <summary>Shows a text that is in the player's language already.</summary>
    void SetupLocalizedMessage(string message, ToastMessageType type);
}

/// <summary>A message about something that comes nearer to its end.</summary>
public interface IProgressMessageView
{
    void Setup(string message);
    void DoFillAnimation(float initialValue, float endValue, float fullValue, bool completed);
}

/// <summary>How a live event looks wherever it is named.</summary>
public readonly record struct LiveEventLook(Sprite? Icon, Color Color);

/// <summary>A message about what a player did for a live event.</summary>
public interface ILiveEventMessageView
{
    /// <param name="earnedPoints">What is written in place of the bar.</param>
    void Setup(LiveEventLook look, string message, string earnedPoints, bool showBar);

    void DoFillAnimation(float initialValue, float endValue, float fullValue, bool completed);
}

/// <summary>The templates of all short messages.</summary>
public sealed partial class ToastViewFactory : DataAsset, IToastViewFactory
{
    [Field] private SceneObject? _shortMessage;
    [Field] private SceneObject? _message;
    [Field] private SceneObject? _missionProgressMessage;
    [Field] private SceneObject? _sagaMapMissionProgressMessage;
    [Field] private SceneObject? _battlePassProgressMessage;
    [Field] private SceneObject? _liveEventProgressionMessage;

    public IShortMessageView CreateShortMessage() => Create<IShortMessageView>(_shortMessage);
    public IMessageView CreateMessage() => Create<IMessageView>(_message);
    public IProgressMessageView CreateMissionProgressMessage() => Create<IProgressMessageView>(_missionProgressMessage);
    public IProgressMessageView CreateSagaMapMissionProgressMessage() => Create<IProgressMessageView>(_sagaMapMissionProgressMessage);
    public IProgressMessageView CreateBattlePassProgressMessage() => Create<IProgressMessageView>(_battlePassProgressMessage);
    public ILiveEventMessageView CreateLiveEventProgressionMessage() => Create<ILiveEventMessageView>(_liveEventProgressionMessage);

    /// <summary>A message about what a ceremony could not do is still read when that has closed.</summary>
    private static T Create<T>(SceneObject? template) where T : class =>
        Runtime.Current.Scenes.MakeIn(Framework.Ground, () => template!.Instantiate()).GetComponentInChildren<T>(includeInactive: true)!;
}
