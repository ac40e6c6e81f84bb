using Engine.Input;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Teams;

/// <summary>Copies a code to the clipboard, with which others can join the player, and confirms that in a message.</summary>
public sealed partial class CodeCopier
{
    [Dependency] private partial IClipboard? Clipboard { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    public void Copy(string code)
    {
        try
        {
            if (Clipboard != null)
                Clipboard.Text = code;

            Wireframe.ShowMessage("id_code_copied_toast", ToastMessageType.Confirmation);
        }
        catch (Exception exception) when (exception is InvalidOperationException or IOException)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            Log.Exception(exception);
        }
    }
}
