using Engine.Animation;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Tweens;

namespace Game.Screens.TowerOfFortune;

/// <summary>The hall of a floor, with a camera that flies from there to the next one.</summary>
public sealed partial class ToFSet : Behaviour
{
    [Field] private TimelineDirector _director = null!;

    /// <summary>What each door turns on.</summary>
    [Field] public List<UITween_ActionPlayer> Hinges { get; private set; } = [];

    /// <summary>They cast no shadows, or it would be dark behind the doors.</summary>
    [Field] private List<SceneObject> _walls = [];

    /// <summary>Through each door, and on to the next hall.</summary>
    [Field] private List<Timeline> _transitions = [];

    [Field] private Timeline _cameraArriving = null!, _finalRewardsPanel = null!;

    /// <summary>The player comes up the stairs.</summary>
    public void Arrive() => _director.Play(_cameraArriving);

    /// <summary>The player goes through a door.</summary>
    public void Pass(int door) => _director.Play(_transitions[door]);

    public void Celebrate() => _director.Play(_finalRewardsPanel);

    protected override void Awake()
    {
        foreach (var wall in _walls.SelectMany(static wall => wall.GetComponentsInChildren<Renderer>(includeInactive: true)))
            wall.Shadows = ShadowCasting.Off;
    }
}
