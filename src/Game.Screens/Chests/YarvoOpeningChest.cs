using Engine.Rendering;
using Engine.Sculpting;
using Game.Platform.Sound;

namespace Game.Screens.Chests;

/// <summary>The shell of a chest with a single prize. Each tap adds a crack, through which more light comes out.</summary>
public sealed partial class YarvoOpeningChest : Behaviour
{
    private static readonly (SoundType Crack, SoundType Ray)[] Sounds =
    [
        (SoundType.ButtonChestFirstCracking, SoundType.ButtonChestFirstRay),
        (SoundType.ButtonChestSecondCracking, SoundType.ButtonChestSecondRay),
        (SoundType.ButtonChestThirdCracking, SoundType.ButtonChestThirdRay),
    ];

    /// <summary>One model for each tap.</summary>
    [Field] private List<Model> _cracks = [];
    [Field] private List<SceneObject> _particles = [];

    private readonly List<SceneObject> _shown = [];

    /// <summary>The number of cracks so far.</summary>
    public int Steps { get; private set; }

    /// <summary>Removes all cracks.</summary>
    public void Clear()
    {
        foreach (var crack in _shown)
            crack.Destroy();

        _shown.Clear();
        Steps = 0;
    }

    /// <returns>False if there is no further crack to add.</returns>
    public bool Crack()
    {
        if (Steps == _cracks.Count)
            return false;

        _shown.Add(_cracks[Steps].Create(SceneObject));
        if (Steps < _particles.Count)
            _shown.Add(_particles[Steps].Instantiate(Transform.Parent!.SceneObject));

        var (crack, ray) = Sounds[Math.Min(Steps, Sounds.Length - 1)];
        SoundsManager.Play(crack, SceneObject);
        SoundsManager.Play(ray, SceneObject);
        Steps++;
        return true;
    }
}
