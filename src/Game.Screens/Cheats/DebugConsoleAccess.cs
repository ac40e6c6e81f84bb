using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Cheats;

namespace Game.Screens.Cheats;

/// <summary>
/// Opens and closes the debug console by F1, or by dragging a finger out of the upper left corner. Only builds with cheats have one.
/// </summary>
public sealed partial class DebugConsoleAccess : IRuntimeService
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial DebugConsole Console { get; }
    [Dependency] private partial DebugOptions Options { get; }
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial Screen Screen { get; }

    private const Key OpeningKey = Key.F1;
    private const float CornerSize = 90;
    private const float PullLength = 260;

    /// <summary>Runs after the keys of the frame are known and before other code reads them.</summary>
    private const int AfterInput = 1001;

    private DebugConsoleView? _view;
    private bool _hasBegun;
    private int? _pulling;

    public bool IsOpen => _view.Exists() && _view.SceneObject.ActiveSelf;

    public void Attach(Runtime runtime) => runtime.Loop.On(FramePhase.Messages, Run, AfterInput);

    public void Open()
    {
        if (IsOpen)
            return;

        if (!_view.Exists())
        {
            _view = Assets.Load<DebugConsoleView>()!.SceneObject.Instantiate().GetComponent<DebugConsoleView>()!;
            _view.SceneObject.KeepAcrossScenes();
        }

        _view.SceneObject.SetActive(true);
    }

    public void Close()
    {
        if (_view.Exists())
            _view.SceneObject.SetActive(false);
    }

    /// <summary>Creates the entries of the console. They live as long as the program, so they have to exist before the game's first run.</summary>
    internal void Begin()
    {
        if (_hasBegun)
            return;

        _hasBegun = true;
        Options.Begin();
        _ = Console.EntriesOf(DebugPages.Cheats).Count();
    }

    private void Run()
    {
        Begin();
        if (Input.WasPressed(OpeningKey) && IsOpen)
            Close();
        else if (Input.WasPressed(OpeningKey) || IsPulledOut())
            Open();
        else if (!IsOpen && !Events.IsTyping)
            Console.HearKeys(Input);

        // The console handles key events itself, and hides the keys from the game.
        if (IsOpen)
            Input.TakeKeys();
    }

    private bool IsPulledOut()
    {
        foreach (ref readonly var touch in Input.Touches)
        {
            // Distances from the left and the upper edge.
            var way = new Vector2(touch.Position.X, Screen.Height - touch.Position.Y) / ScreenScale.Of(Screen);
            if (touch.Phase == TouchPhase.Began && MathF.Max(way.X, way.Y) < CornerSize)
                _pulling = touch.Id;
            else if (touch.Id == _pulling && (touch.IsOver || MathF.Min(way.X, way.Y) > PullLength))
            {
                _pulling = null;
                return !touch.IsOver;
            }
        }

        return false;
    }
}
