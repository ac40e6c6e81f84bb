using Engine.Animation;
using Engine.Input;

namespace Game.Match.Effects;

/// <summary>Plays an animator state when the space bar is pressed, for animators to test it.</summary>
public sealed partial class AnimationTest : Behaviour
{
    [Dependency] private partial InputState Input { get; }

    [Field] private string _state = "";

    private Animator? _anim;

    protected override void Start() => _anim = GetComponent<Animator>();

    protected override void Update()
    {
        if (Input.WasPressed(Key.Space) && _anim.Exists())
            _anim.Play(_state);
    }
}
