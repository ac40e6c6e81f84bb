namespace Game.LiveOps.Popups;

/// <summary>A call-to-action: what a tap in a popup asks the game to do.</summary>
public readonly record struct PopupAction(string Name, IReadOnlyDictionary<string, string> Metadata, string Scheme);

/// <summary>Does what players tap in popups.</summary>
public interface ILiveopsCallToAction
{
    void ExecutePopupAction(PopupAction action);
}
