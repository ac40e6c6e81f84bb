using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>Creates toasts, short messages that disappear by themselves.</summary>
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
    /// <summary>Shows a text by its key.</summary>
    void Setup(string messageKey, ToastMessageType type);

    /// <summary>Shows a text that is already in the player's language.</summary>
    void SetupLocalizedMessage(string message, ToastMessageType type);
}

/// <summary>A message with a progress bar.</summary>
public interface IProgressMessageView
{
    void Setup(string message);
    void DoFillAnimation(float initialValue, float endValue, float fullValue, bool completed);
}

/// <summary>The icon and colour of a live event.</summary>
public readonly record struct LiveEventLook(Sprite? Icon, Color Color);

/// <summary>A message about the player's progress in a live event.</summary>
public interface ILiveEventMessageView
{
    /// <param name="earnedPoints">The text that replaces the bar.</param>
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

    /// <summary>Creates a toast outside of a ceremony's scene, so that it stays after the ceremony has closed.</summary>
    private static T Create<T>(SceneObject? template) where T : class =>
        Runtime.Current.Scenes.MakeIn(Framework.Ground, () => template!.Instantiate()).GetComponentInChildren<T>(includeInactive: true)!;
}
