using Engine.Rendering;
using Engine.Ui;

namespace Thicket.Views;

/// <summary>Shows the events of a sound bank. The user can play each of them.</summary>
[View]
internal sealed partial class Soundboard : Behaviour, IView
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial AudioSystem Audio { get; }

    private const int Columns = 164;
    private const int Rows = 46;

    private string[] _events = [];
    private int _played;

    /// <summary>Seconds for each event, so that all of them fit into a minute.</summary>
    private float Share => MathF.Max(1, 60f / _events.Length);

    public static bool Show(string name)
    {
        if (Assets.Load<AudioBank>(name) is not { } bank)
            return false;

        Audio.AddBank(name, bank).Forget();
        var board = Assets.Load<SceneObject>("Soundboard")!.Instantiate();
        board.Transform.Find("Title")!.GetComponent<Text>()!.Value = name;
        var grid = board.Transform.Find("Events")!.SceneObject;
        foreach (var cue in bank.Cues)
        {
            var sound = cue.Play.FirstOrDefault();
            AddCell(grid, cue.Name, bank.Sounds.Find(source => source.Name == sound));
        }

        board.AddComponent<Soundboard>()._events = [.. bank.Cues.Where(static cue => cue.Play.Count > 0).Select(static cue => cue.Name)];
        return true;
    }

    /// <summary>Plays all events one after the other.</summary>
    /// <param name="seconds">Seconds since the first one.</param>
    public void PlayUntil(float seconds)
    {
        if (_played >= _events.Length || seconds < _played * Share)
            return;

        Audio.StopAll(fadeSeconds: 0.05f);
        Audio.Post(_events[_played++]);
    }

    private static void AddCell(SceneObject grid, string name, SoundSource? sound)
    {
        var cell = Assets.Load<SceneObject>("SoundCell")!.Instantiate(grid);
        cell.Transform.Find("Label")!.GetComponent<Text>()!.Value = name;
        cell.GetComponent<Button>()!.OnClick.Add(() => Audio.Post(name));
        var wave = cell.Transform.Find("Wave")!.GetComponent<RawImage>()!;
        wave.SceneObject.SetActive(sound != null);
        if (sound != null)
            wave.Texture = Draw(sound.Render()[0]);
    }

    /// <summary>Draws the volume of a sound over its duration.</summary>
    private static Texture2D Draw(AudioClip clip)
    {
        var picture = new Texture2D(Columns, Rows);
        for (var column = 0; column < Columns; column++)
        {
            var from = (int)((long)clip.Samples.Length * column / Columns);
            var until = Math.Max(from + 1, (int)((long)clip.Samples.Length * (column + 1) / Columns));
            var peak = 0;
            foreach (var sample in clip.Samples.AsSpan(from, until - from))
                peak = Math.Max(peak, Math.Abs((int)sample));

            // Narrow bars with gaps are easier to read than a filled shape.
            var height = column % 4 == 3 ? 0 : Math.Max(1, peak * (Rows / 2) / short.MaxValue);
            for (var row = Rows / 2 - height; row < Rows / 2 + height; row++)
                picture.SetPixel(column, row, new Color32(255, 255, 255, 255));
        }

        return picture;
    }
}
