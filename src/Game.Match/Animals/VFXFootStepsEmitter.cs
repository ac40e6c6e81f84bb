using System.Numerics;
using Engine.Particles;

namespace Game.Match.Animals;

/// <summary>Leaves footprints where an animal steps, or a trail where it crawls.</summary>
public sealed partial class VFXFootStepsEmitter : Component
{
    /// <summary>Height of the prints above the ground, in world units, so that the ground does not cover them.</summary>
    private const float AboveGround = 0.07f;

    [Field] private FootStepMode _animalMotionType;
    [Field] private BipedStyle _bipedStyle;
    [Field] private ParticleSystem? _footStepParticle;
    [Field] private ParticleSystem? _trail;

    private Foot? _left;
    private Foot? _right;
    private ParticleSystem? _prints;
    private ParticleSystem? _furrow;
    private BipedCrawlerState _state;
    private bool _isEnabled;

    /// <summary>Whether the viewer does not see the animal, which then leaves no prints either.</summary>
    public bool IsHidden
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            Refresh();
        }
    }

    private bool LeavesPrints => _isEnabled && !IsHidden;

    private bool Crawls => _animalMotionType == FootStepMode.Crawler || (_animalMotionType == FootStepMode.BipedCrawler && _state == BipedCrawlerState.Crawling);

    /// <summary>Finds the feet of a model and listens to the footsteps of its animations.</summary>
    public void Follow(AnimationEventController model)
    {
        (_left, _right) = (Foot.Of(model, "FootL"), Foot.Of(model, "FootR"));
        model.OnAnimationEvent += HandleAnimationEvent;
    }

    public void EnableFootStep()
    {
        _isEnabled = true;
        Refresh();
    }

    /// <summary>Leaves no more prints. Those on the ground fade by themselves.</summary>
    public void DisableFootStep()
    {
        _isEnabled = false;
        Refresh();
    }

    /// <summary>Sets whether an animal that can do both currently walks or crawls.</summary>
    public void UpdateState(BipedCrawlerState state)
    {
        _state = state;
        Refresh();
    }

    public void HandleAnimationEvent(string eventName)
    {
        if (!LeavesPrints || Crawls || eventName is not ("StepLeft" or "StepRight"))
            return;

        var hops = _bipedStyle == BipedStyle.Hopper;
        if (hops || eventName == "StepLeft")
            Print(_left);
        if (hops || eventName == "StepRight")
            Print(_right);
    }

    private void Print(Foot? foot)
    {
        var prints = Make(ref _prints, _footStepParticle);
        if (foot == null || !prints.Exists())
            return;

        var place = foot.Joint.Position with { Y = Transform.Position.Y + AboveGround };
        var way = foot.Last is { } last && last != place ? place - last : Transform.Forward;
        foot.Last = place;
        prints.Transform.Position = place;
        prints.Main.StartRotation = float.RadiansToDegrees(MathF.Atan2(-way.X, way.Z));
        prints.Emit(1);
    }

    private void Refresh()
    {
        var crawls = LeavesPrints && Crawls;
        var furrow = crawls ? Make(ref _furrow, _trail) : _furrow;
        if (furrow.Exists() && crawls)
            furrow.Play();
        else if (furrow.Exists())
            furrow.Stop();

        _left?.Last = null;
        _right?.Last = null;
    }

    private ParticleSystem? Make(ref ParticleSystem? effect, ParticleSystem? template)
    {
        if (effect.Exists() || !template.Exists())
            return effect;

        var made = template.SceneObject.Instantiate(SceneObject);
        made.Transform.LocalPosition = new Vector3(0, AboveGround, 0);
        return effect = made.GetComponent<ParticleSystem>();
    }

    private sealed class Foot(Transform joint)
    {
        public Transform Joint { get; } = joint;
        public Vector3? Last { get; set; }

        public static Foot? Of(AnimationEventController model, string name) => model.Transform.FindDeep(name) is { } joint ? new Foot(joint) : null;
    }
}
