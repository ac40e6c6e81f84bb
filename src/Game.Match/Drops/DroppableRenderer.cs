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

/// <summary>The visible skill of a pick-up, with the light of its rarity and the signs for who stands on it.</summary>
/// <remarks>It comes out of a pool, with a model that stays; rarity and light change with each use.</remarks>
public sealed partial class DroppableRenderer : BaseRenderer, IGameUpdateObserver
{
    [Dependency] private partial DroppableTitles Titles { get; }

    private const float ModelScale = 1 / 1.3f;
    private const float ModelHeight = 0.2f;
    private const float RingRadius = 0.8f;
    private const string ShadowLayer = "Shadow";

    /// <summary>How much white the rarity's colour needs to be read on dark outlines.</summary>
    private const float TitleLightness = 0.6f;

    private const float SecondsOfAdvice = 2;

    /// <summary>What the sign takes before a title, and how far from the words its middle is.</summary>
    private const float WidthOfSign = 0.7f;

    private const float WayToSign = 0.45f;

    [Field] public DroppableCircleCollectRenderer CircleCollectRenderer { get; private set; } = null!;
    [Field] public DroppableDenyRenderer DenyRenderer { get; private set; } = null!;
    [Field] private TextMesh _title = null!;

    /// <summary>Played around what was stolen.</summary>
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

    /// <summary>The player would gain by taking it, and no roof hides it. Whatever else lies there has nothing to tell until he tries to.</summary>
    public bool IsUseful { get; set; } = true;

    /// <summary>The player's animal has a place for such a thing, and could swap what is there.</summary>
    public bool CanHold { get; set; } = true;

    /// <summary>The player stands on it, and nothing is nearer to him: what he reads at his feet, and any exchange, is about this.</summary>
    public bool IsMeant { get; set; }

    /// <summary>Is read in place of what it is called, by a player who has gone on too early.</summary>
    public string? Advice { get; private set; }

    /// <summary>What it has to say besides what it is called; null if nothing.</summary>
    public string? News { get; private set; }

    /// <summary>The player has just been told something, and reads it wherever he runs.</summary>
    internal bool IsAdvising => Runtime.Current.Time.Now < _advisesUntil;

    /// <summary>Until then its title leaves the view to somebody who stood behind it.</summary>
    internal double SilentUntil { get; set; }

    internal bool IsTitleShown => _title.SceneObject.ActiveSelf;

    /// <summary>What it is called.</summary>
    public string Title => _look.Title;

    /// <summary>Whoever swaps for something worse reads how long that takes, too.</summary>
    internal bool HasTitle => IsUseful || IsAdvising || DenyRenderer.IsShown || CircleCollectRenderer.SceneObject.ActiveSelf;

    /// <summary>The light of the rarity, which goes back to its own pool.</summary>
    public SceneObject? RarityEffectObj => _look.RarityEffect;

    private Vector2 TitleSize
    {
        get
        {
            if (_titleSize == Vector2.Zero)
            {
                // Letters only have a size while they are shown.
                ShowTitle(true);
                _titleSize = (_title.LocalBounds.Max - _title.LocalBounds.Min).AsVector2();
            }

            return _titleSize;
        }
    }

    /// <summary>Gives a new renderer its model, for good.</summary>
    /// <param name="model">A copy of the skill's template.</param>
    /// <param name="place">Where the template stands beside the middle.</param>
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

    /// <summary>Shows a skill's rarity, at first or in place of another.</summary>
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

    /// <param name="news">Is read in place of what it is.</param>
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

    /// <summary>The player cannot take it, and reads why in place of what it is.</summary>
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

    /// <summary>Tells a player who goes on what he should have done.</summary>
    public void Advise(string advice) => (Advice, _advisesUntil) = (advice, Runtime.Current.Time.Now + SecondsOfAdvice);

    /// <summary>Tells what it is, to a player who is near.</summary>
    public void ShowTitle(bool visible) => _title.SceneObject.SetActive(visible);

    /// <summary>Puts the title below a place on the ground, after the sign that the player cannot take it.</summary>
    public void PlaceTitle(Vector3 place)
    {
        _title.Transform.Position = place + _titlePlace;
        DenyRenderer.Transform.Position = _title.Transform.Position - _title.Transform.Right * (TitleSize.X / 2 + WayToSign);
    }

    /// <summary>The part of the picture that the title takes, with any sign before it, in units of the arena.</summary>
    public Rect GetTitleArea()
    {
        var sign = new Vector2(DenyRenderer.IsShown ? WidthOfSign : 0, 0);
        return new Rect(FindInPicture(_title.Transform.Position) - TitleSize / 2 - sign, TitleSize + sign);
    }

    /// <summary>The part of a camera's picture that the title takes, in shares of the picture.</summary>
    public Rect GetTitleView(Camera camera)
    {
        var corner = (_title.Transform.Right * TitleSize.X + _title.Transform.Up * TitleSize.Y) / 2;
        var (first, last) = (camera.WorldToViewportPoint(_title.Transform.Position - corner), camera.WorldToViewportPoint(_title.Transform.Position + corner));
        return new Rect(first.AsVector2(), (last - first).AsVector2());
    }

    /// <summary>Where a place is seen from where titles are read.</summary>
    public Vector2 FindInPicture(Vector3 place) => new(Vector3.Dot(place, _title.Transform.Right), Vector3.Dot(place, _title.Transform.Up));

    public void UpdateLoop()
    {
        UpdateOpacity(isForced: false);
        UpdateRenderPosition();
        UpdateFloatingAnimation();
        CheckAnimation();
    }

    /// <summary>Ends everything that runs, before it goes back to its pool.</summary>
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
