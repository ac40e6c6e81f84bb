namespace Game.LiveOps.Popups;

/// <summary>An action that the player has chosen in a popup (call-to-action).</summary>
public readonly record struct PopupAction(string Name, IReadOnlyDictionary<string, string> Metadata, string Scheme);

/// <summary>Executes the actions that players choose in popups.</summary>
public interface ILiveopsCallToAction
{
    void ExecutePopupAction(PopupAction action);
}
