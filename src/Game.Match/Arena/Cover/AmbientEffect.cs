namespace Game.Match.Arena;

/// <summary>An effect that belongs to a place of the arena; there is none where nobody looks.</summary>
public sealed partial class AmbientEffect : Behaviour, IOrnament
{
    [Field] private SceneObject? _effect;

    protected override void Start()
    {
        if (!Runtime.Current.Options.Headless)
            _effect!.Instantiate(SceneObject);
    }
}
