using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Effects;
using Game.Platform.Sound;

namespace Game.Screens.Chests;

/// <summary>The stage on which chests land, rattle and burst, and which is lit while rewards are shown.</summary>
public sealed partial class ChestStage : Behaviour
{
    [Dependency] private static partial Screen Screen { get; }

    private const float FallsFrom = 6.5f, FallSeconds = 0.42f;
    private const float HopHeight = 0.5f, HopSeconds = 0.34f;
    private const float SwellSeconds = 0.55f;
    private const float SmokeSeconds = 0.2f;
    private const float SecondsBetweenRattles = 1.5f, PatiencePerCrack = 0.35f, ShortestPatience = 0.4f;

    [Field] private LootChestExplosion _chest = null!;
    [Field] private YarvoOpeningChest _shell = null!;
    [Field] private CameraShake _shake = null!;

    /// <summary>The explosions for each rarity of the best reward, from the lowest.</summary>
    [Field] private List<SceneObject> _explosions = [];
    [Field] private List<SceneObject> _insideLights = [];

    [Field] private SceneObject? _newExplosion;

    /// <summary>An additional effect for piggy banks.</summary>
    [Field] private SceneObject? _savings;

    [Field] private SceneObject? _groundDust;

    [Field] private Camera _eye = null!;

    private SceneObject? _light;
    private Vector2 _fitsTo;
    private float _fieldOfView;
    private float _restless = -1;
    private float _patience;

    /// <summary>Whether a closed chest stands on the stage.</summary>
    public bool HasChest => _restless >= 0;

    /// <summary>Drops a chest onto the stage.</summary>
    /// <returns>Seconds until it stands still.</returns>
    public float Land(Model model)
    {
        _chest.SceneObject.SetActive(true);
        _chest.SetupExplosion(model);
        _shell.Clear();
        var chest = _chest.Transform;
        Tween.Kill(this);
        if (_light.Exists())
            _light.Destroy();

        chest.LocalPosition = Vector3.UnitY * FallsFrom;
        chest.LocalEulerAngles = new Vector3(0, 180, 0);
        Tween.Sequence().For(this)
            .Append(chest.TweenLocalMove(Vector3.Zero, FallSeconds).Ease(Ease.InQuad))
            .Append(() => Hit(SoundType.ChestLand1, 1))
            .Append(chest.TweenLocalMove(Vector3.UnitY * HopHeight, HopSeconds / 2).Ease(Ease.OutQuad))
            .Append(chest.TweenLocalMove(Vector3.Zero, HopSeconds / 2).Ease(Ease.InQuad))
            .Append(() => Hit(SoundType.ChestLand2, 0.4f));
        _patience = SecondsBetweenRattles;
        _restless = SecondsBetweenRattles * 0.6f;
        return FallSeconds + HopSeconds;
    }

    /// <summary>Lets light out of the closed chest. The rarer its content, the more often it rattles.</summary>
    public void Tempt(MetagameRarityType rarity)
    {
        Shine(rarity);
        _patience = MathF.Max(0.6f, SecondsBetweenRattles - 0.25f * (int)rarity);
        _restless = 0;
    }

    /// <summary>Cracks a chest with a single prize. Its light becomes stronger with each crack, up to the rarity of the prize.</summary>
    /// <returns>False if the chest has all its cracks and has to burst next.</returns>
    public bool Crack(MetagameRarityType rarity)
    {
        if (!_shell.Crack())
            return false;

        Shine((MetagameRarityType)Math.Min(_shell.Steps + 1, (int)rarity));
        _patience = _restless = MathF.Max(ShortestPatience, SecondsBetweenRattles - PatiencePerCrack * _shell.Steps);
        _shake.Shake(0.12f + 0.06f * _shell.Steps);
        var chest = _chest.Transform;
        Tween.Kill(this, complete: true);
        chest.PunchScale(new Vector3(0.16f, -0.14f, 0.16f), 0.35f, 4).For(this);
        chest.PunchAngles(new Vector3(0, 0, _shell.Steps % 2 == 0 ? 9 : -9), 0.45f, 5).For(this);
        return true;
    }

    /// <summary>Lets the chest swell and burst.</summary>
    /// <param name="isBank">Whether it is a piggy bank, which also throws coins.</param>
    /// <returns>Seconds until the smoke has cleared.</returns>
    public float Burst(MetagameRarityType rarity, bool isNew, bool isBank = false)
    {
        _restless = -1;
        var chest = _chest.Transform;
        Tween.Kill(this, complete: true);
        SoundsManager.Play(SoundType.ChestRattle, SceneObject);
        Tween.Sequence().For(this)
            .Append(chest.TweenScale(new Vector3(1.16f, 0.8f, 1.16f), SwellSeconds * 0.3f).Ease(Ease.OutQuad))
            .Append(chest.TweenScale(new Vector3(0.9f, 1.3f, 0.9f), SwellSeconds * 0.7f).Ease(Ease.InQuad))
            .Append(() =>
            {
                _shell.Clear();
                _chest.Explode();
                _shake.Shake(0.45f);
                SoundsManager.Play(isNew ? SoundType.ChestOpenExplosionRattle : SoundType.ChestExplosion, SceneObject);
                Show(Of(_explosions, rarity), Transform);
                if (isNew)
                    Show(_newExplosion, Transform);

                if (isBank)
                    Show(_savings, Transform);
            });
        chest.ShakeAngles(new Vector3(4, 5, 7), SwellSeconds, fadeOut: false).For(this);
        return SwellSeconds + SmokeSeconds;
    }

    /// <summary>Shows the explosion for a prize that appears without a bursting chest.</summary>
    public void Cheer(MetagameRarityType rarity, bool isNew)
    {
        Show(Of(_explosions, rarity), Transform);
        if (!isNew)
            return;

        Show(_newExplosion, Transform);
        SoundsManager.Play(SoundType.ChestOpenExplosionRattle, SceneObject);
    }

    /// <summary>Lights the stage in the colour of a rarity.</summary>
    public void Shine(MetagameRarityType rarity)
    {
        if (_light.Exists())
            _light.Destroy();

        _light = Show(Of(_insideLights, rarity), Transform);
    }

    protected override void Update()
    {
        if (_restless < 0 || (_restless -= Runtime.Current.Time.Delta) > 0)
            return;

        _restless = _patience;
        _chest.Transform.PunchAngles(new Vector3(3, 0, 7), 0.6f, 8).For(this);
        _chest.Transform.PunchScale(new Vector3(0.05f, 0.08f, 0.05f), 0.6f, 5).For(this);
        SoundsManager.Play(SoundType.ChestRattle, SceneObject);
    }

    /// <summary>Ends all animations when the stage is hidden.</summary>
    protected override void OnDisable() => Tween.Kill(this);

    protected override void Awake() => _fieldOfView = _eye.FieldOfView;

    /// <summary>
    /// Adapts the field of view to the window, so that the designed part of the stage always fits. Taller windows show more above and below it.
    /// </summary>
    protected override void LateUpdate()
    {
        if (_fitsTo == Screen.Size)
            return;

        _fitsTo = Screen.Size;
        var share = ScreenScale.SizeOf(Screen).Y / ScreenScale.DesignHeight;
        _eye.FieldOfView = 2 * MathF.Atan(MathF.Tan(_fieldOfView * MathF.PI / 360) * share) * 180 / MathF.PI;
    }

    private void Hit(SoundType sound, float strength)
    {
        SoundsManager.Play(sound, SceneObject);
        Show(_groundDust, Transform);
        _shake.Shake(0.25f * strength);
        _chest.Transform.PunchScale(new Vector3(0.2f, -0.28f, 0.2f) * strength, 0.35f, 4).For(this);
    }

    private static SceneObject? Of(List<SceneObject> effects, MetagameRarityType rarity) => effects.ElementAtOrDefault(Math.Clamp((int)rarity - 1, 0, effects.Count - 1));

    private static SceneObject? Show(SceneObject? effect, Transform at) => effect.Exists() ? effect.Instantiate(at.SceneObject) : null;
}
