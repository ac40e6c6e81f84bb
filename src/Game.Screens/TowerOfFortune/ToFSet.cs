using Engine.Animation;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Tweens;

namespace Game.Screens.TowerOfFortune;

/// <summary>The hall of a floor, with the camera's flight to the next one.</summary>
public sealed partial class ToFSet : Behaviour
{
    [Field] private TimelineDirector _director = null!;

    /// <summary>The doors' hinges, from the left.</summary>
    [Field] public List<UITween_ActionPlayer> Hinges { get; private set; } = [];

    /// <summary>Walls that cast no shadows, since it would be dark behind the doors otherwise.</summary>
    [Field] private List<SceneObject> _walls = [];

    /// <summary>The camera's flights to the next hall, one through each door.</summary>
    [Field] private List<Timeline> _transitions = [];

    [Field] private Timeline _cameraArriving = null!, _finalRewardsPanel = null!;

    /// <summary>Plays the camera's arrival on a floor.</summary>
    public void Arrive() => _director.Play(_cameraArriving);

    /// <summary>Plays the camera's flight through a door.</summary>
    public void Pass(int door) => _director.Play(_transitions[door]);

    public void Celebrate() => _director.Play(_finalRewardsPanel);

    protected override void Awake()
    {
        foreach (var wall in _walls.SelectMany(static wall => wall.GetComponentsInChildren<Renderer>(includeInactive: true)))
            wall.Shadows = ShadowCasting.Off;
    }
}
