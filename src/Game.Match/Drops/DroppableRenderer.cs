using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Interpolation;

namespace Game.Match.Drops;

/// <summary>Model of an item on the ground, with the glow of its rarity and the signs for a player who stands on it.</summary>
/// <remarks>Comes from an object pool and keeps its model. Rarity and glow change with each use.</remarks>
public sealed partial class DroppableRenderer : BaseRenderer, IGameUpdateObserver
{
    [Dependency] private partial DroppableTitles Titles { get; }

    private const float ModelScale = 1 / 1.3f;
    private const float ModelHeight = 0.2f;
    private const float RingRadius = 0.8f;
    private const string ShadowLayer = "Shadow";

    /// <summary>Share of white in the title's colour, so that the rarity's colour is legible.</summary>
    private const float TitleLightness = 0.6f;

    private const float SecondsOfAdvice = 2;

    /// <summary>Width of the sign before a title, and distance from its middle to the text, in world units.</summary>
    private const float WidthOfSign = 0.7f;

    private const float WayToSign = 0.45f;

    [Field] public DroppableCircleCollectRenderer CircleCollectRenderer { get; private set; } = null!;
    [Field] public DroppableDenyRenderer DenyRenderer { get; private set; } = null!;
    [Field] private TextMesh _title = null!;

    /// <summary>Effect for stolen items.</summary>
    [Field] private PooledParticleSystem? _raccoonFindersKeepersParticleSystem;

    [Field] private PooledParticleSystem? _luckyDropParticleSystem;

    private readonly List<ParticleOpacityState> _particlesOpacityStates = [];
    private SceneObject _skillModelParentObj = null!;
    private SceneObject? _skillModelObj;
    private Renderer[] _droppableMeshRenderers = [];
    private PooledParticleSystem? _droppableParticleSystem;
    private Renderer[] _rarityEffectRenderers = [];
    private DroppableLook _look;
    private Vector2 _titleSize;
    private Vector3 _titlePlace;
    private FloatInterpolator _fillInterpolator;
    private double _advisesUntil;

    /// <summary>
    /// True if the player would benefit from the item and no roof hides it.
    /// Other items show a title only while the player tries to take them.
    /// </summary>
    public bool IsUseful { get; set; } = true;

    /// <summary>True if the player's animal has a slot for this kind of item, so that the item could be exchanged.</summary>
    public bool CanHold { get; set; } = true;

    /// <summary>True if the player stands on the item and no other is nearer. Texts at the player's feet and exchanges refer to this item.</summary>
    public bool IsMeant { get; set; }

    /// <summary>Text that replaces the title after a player has left too early.</summary>
    public string? Advice { get; private set; }

    /// <summary>Text to show instead of the title; null if there is none.</summary>
    public string? News { get; private set; }

    /// <summary>True while the player should read the advice, even after moving away.</summary>
    internal bool IsAdvising => Runtime.Current.Time.Now < _advisesUntil;

    /// <summary>Time until which the title stays hidden, because something else has just taken its place.</summary>
    internal double SilentUntil { get; set; }

    internal bool IsTitleShown => _title.SceneObject.ActiveSelf;

    public string Title => _look.Title;

    /// <summary>
    /// True if the title should be visible. An item that is being taken shows it even if it is not useful, with the time that is left.
    /// </summary>
    internal bool HasTitle => IsUseful || IsAdvising || DenyRenderer.IsShown || CircleCollectRenderer.SceneObject.ActiveSelf;

    /// <summary>Glow effect of the rarity, which returns to its own object pool.</summary>
    public SceneObject? RarityEffectObj => _look.RarityEffect;

    private Vector2 TitleSize
    {
        get
        {
            if (_titleSize == Vector2.Zero)
            {
                // The text has a size only while it is visible.
                ShowTitle(true);
                _titleSize = (_title.LocalBounds.Max - _title.LocalBounds.Min).AsVector2();
            }

            return _titleSize;
        }
    }

    /// <summary>Sets the model of a new renderer, which keeps it permanently.</summary>
    /// <param name="model">Copy of the skill's template.</param>
    /// <param name="place">Offset of the template from the centre, in world units.</param>
    public void SetupModel(SceneObject model, Vector3 place)
    {
        _opacity = _currentOpacity = 1;
        _skillModelObj = model;
        model.SetParent(_skillModelParentObj, keepWorldPose: false);
        model.Transform.LocalPosition = place with { Y = ModelHeight };
        model.Transform.LocalScale = new Vector3(ModelScale);
        _droppableMeshRenderers = [.. model.GetComponentsInChildren<Renderer>(includeInactive: true).Where(static renderer => renderer.SortingLayer != ShadowLayer)];
        _droppableParticleSystem = model.GetComponentInChildren<PooledParticleSystem>(includeInactive: true);
    }

    /// <summary>Shows the look of a skill, for the first time or instead of another one.</summary>
    public void SetupSkill(in DroppableLook look)
    {
        _look = look;
        _runAnimationTimer = -1;
        _fillInterpolator = new FloatInterpolator(0, 0.4f);
        _positionInterpolator = new Vector3Interpolator(new Vector3(float.PositiveInfinity), FarthestGlide);
        (Advice, _advisesUntil) = (null, 0);
        Write(look.Title);
        _title.Color = Color.Lerp(look.RarityColor, Color.White, TitleLightness);
        if (look.RarityEffect.Exists())
        {
            look.RarityEffect.SetParent(SceneObject, keepWorldPose: false);
            look.RarityEffect.Transform.LocalPosition = Vector3.Zero;
            _rarityEffectRenderers = look.RarityEffect.GetComponentsInChildren<Renderer>(includeInactive: true);
        }
        else
        {
            _rarityEffectRenderers = [];
        }

        PlayOrigin(look.Origin);
        if (look.Category != SkillCategory.Consumable)
            ShowRarity();

        UpdateOpacity(isForced: true);
    }

    /// <param name="news">Text to show instead of the title.</param>
    public void ShowCircleLoading(Color color, float percentageFilled, string news)
    {
        Write(news);
        _fillInterpolator.UpdateValue(percentageFilled);
        CircleCollectRenderer.SetVisible(true);
        CircleCollectRenderer.SetPercentage(color, _fillInterpolator.CurrentValue);
    }

    public void HideCircleLoading()
    {
        CircleCollectRenderer.SetVisible(false);
        _fillInterpolator = new FloatInterpolator(0, 0.4f);
    }

    /// <summary>Shows that the player cannot take the item, with the reason instead of the title.</summary>
    public void ShowDenyIcon(string reason)
    {
        DenyRenderer.Show();
        Write(reason);
    }

    public void HideDenyIcon()
    {
        DenyRenderer.Hide();
        Write(Advice ?? _look.Title);
    }

    /// <summary>Shows advice to a player who has left the item too early.</summary>
    public void Advise(string advice) => (Advice, _advisesUntil) = (advice, Runtime.Current.Time.Now + SecondsOfAdvice);

    public void ShowTitle(bool visible) => _title.SceneObject.SetActive(visible);

    /// <summary>Places the title below a position on the ground, to the right of the sign that the player cannot take the item.</summary>
    public void PlaceTitle(Vector3 place)
    {
        _title.Transform.Position = place + _titlePlace;
        DenyRenderer.Transform.Position = _title.Transform.Position - _title.Transform.Right * (TitleSize.X / 2 + WayToSign);
    }

    /// <summary>Returns the area of the title and its sign, in world units on the screen's plane.</summary>
    public Rect GetTitleArea()
    {
        var sign = new Vector2(DenyRenderer.IsShown ? WidthOfSign : 0, 0);
        return new Rect(FindInPicture(_title.Transform.Position) - TitleSize / 2 - sign, TitleSize + sign);
    }

    /// <summary>Returns the area of the title on a camera's screen, in shares of the screen.</summary>
    public Rect GetTitleView(Camera camera)
    {
        var corner = (_title.Transform.Right * TitleSize.X + _title.Transform.Up * TitleSize.Y) / 2;
        var (first, last) = (camera.WorldToViewportPoint(_title.Transform.Position - corner), camera.WorldToViewportPoint(_title.Transform.Position + corner));
        return new Rect(first.AsVector2(), (last - first).AsVector2());
    }

    /// <summary>Projects a position onto the plane of the titles, in world units.</summary>
    public Vector2 FindInPicture(Vector3 place) => new(Vector3.Dot(place, _title.Transform.Right), Vector3.Dot(place, _title.Transform.Up));

    public void UpdateLoop()
    {
        UpdateOpacity(isForced: false);
        UpdateRenderPosition();
        UpdateFloatingAnimation();
        CheckAnimation();
    }

    /// <summary>Stops all animations and effects before the renderer returns to its object pool.</summary>
    public void ResetState()
    {
        IsMeant = false;
        StopAnimation();
        _particlesOpacityStates.Clear();
        HideCircleLoading();
        HideDenyIcon();
        ShowTitle(false);
    }

    protected override void AwakeCallback()
    {
        _titlePlace = _title.Transform.LocalPosition;
        _floatAnimLocalTime = Runtime.Current.Random.Range(0, 2.5f);
        _skillModelParentObj = new SceneObject("ModelParent", SceneObject);
        CircleCollectRenderer.SetVisible(false);
        CircleCollectRenderer.SetRadius(RingRadius);
        ShowTitle(false);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Titles.Add(this);
    }

    protected override void OnDisable()
    {
        Titles.Remove(this);
        base.OnDisable();
    }

    private void Write(string news)
    {
        News = news == _look.Title ? null : news;
        var title = Titles.IsQuiet ? _look.Title : news;
        if (_title.Text != title)
            (_title.Text, _titleSize) = (title, Vector2.Zero);
    }

    private void PlayOrigin(DropOrigin origin)
    {
        if (origin == DropOrigin.Steal && _raccoonFindersKeepersParticleSystem.Exists())
            _raccoonFindersKeepersParticleSystem.Play();

        if (!_luckyDropParticleSystem.Exists())
            return;

        if (origin == DropOrigin.LuckyDrop)
            _luckyDropParticleSystem.Play();
        else if (_luckyDropParticleSystem.IsPlaying)
            _luckyDropParticleSystem.Stop();
    }
}
