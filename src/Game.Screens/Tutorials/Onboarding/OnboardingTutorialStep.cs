using System.Numerics;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Metagame.Tutorials;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>
/// Base class of the steps in a player's first match. A step starts once, runs in each tick until it has finished, and may show a text of the lion.
/// </summary>
public abstract partial class OnboardingTutorialStep : DataAsset
{
    [Dependency] protected static partial SceneObjectFactory Factory { get; }

    /// <summary>Share by which the radius for picking things up grows, compared with other matches.</summary>
    protected const float WiderReach = 0.9f;

    /// <summary>
    /// Seconds by which the timers of the steps advance in each tick. A tick lasts 1/20 of a second, so they run at a third of real time.
    /// </summary>
    protected const float TickTime = 1 / 60f;

    private const int TapsBeforeSkip = 20;

    /// <summary>
    /// Smallest and largest distance at which a med-kit appears, in world units. A nearer one would be picked up before the player has seen it.
    /// </summary>
    private const float NearestMedKit = 3, MedKitDistance = 5;

    private const float SecondsToShake = 0.4f;
    private const float ShakeStrength = 0.5f;
    private const float SecondsToFade = 3;

    /// <summary>Distance from which a med-kit counts as out of reach, in world units, since it may lie behind a wall.</summary>
    private const float FarthestMedKit = 12;

    /// <summary>Counts taps on the lion's text. Many of them offer to skip the tutorial.</summary>
    [Field] private bool _shouldSkipTutorial;

    [Field] private bool _showDialog;

    /// <summary>Seconds until the text closes; with 0 it stays until the end of the step.</summary>
    [Field] private float _hideDialogAfterSeconds;

    private DialogViewController? _dialog;
    private int _skipTutorialCount;

    /// <summary>Key of the lion's text at the start of the step.</summary>
    [Field, TextKey] public string DialogText { get; private set; } = "";

    [Field] public bool ShouldSendAnalytics { get; private set; }

    /// <summary>The step's name for analytics.</summary>
    [Field] public string StepName { get; private set; } = "";

    public bool IsFinished { get; private set; }

    /// <summary>Whether the text from the start of the step is still visible.</summary>
    protected bool IsShowingMasterDialog { get; private set; }

    protected OnboardingProgressionRuler Match { get; private set; } = null!;

    protected SceneObject Player => Match.Player;

    protected bool HasMedKit => Match.Inventory.GetAnySkillProfile(SkillCategory.MedKit) != null;

    protected static IEnumerable<DroppableController> MedKits =>
        Runtime.Current.Scenes.FindAll<DroppableController>().Where(static drop => drop.IsSkillCategory(SkillCategory.MedKit));

    public void Init(OnboardingProgressionRuler match)
    {
        Match = match;
        match.Checker.Setup(Player.Transform);
        match.Checker.OnTriggerEnterCallback += OnPlayerTriggerEnter;
        match.Checker.OnTriggerExitCallback += OnPlayerTriggerExit;
        match.Checker.OnTriggerStayCallback += OnPlayerTriggerStay;
    }

    /// <summary>Runs before the player sees the match.</summary>
    public virtual void Prepare(GameplayView view)
    {
    }

    public virtual void Start()
    {
        if (!_showDialog || DialogText.Length == 0)
            return;

        Say(DialogText);
        IsShowingMasterDialog = true;
        if (_shouldSkipTutorial)
            _dialog!.RefreshDialogCallback(SkipTutorialIncrement);

        if (_hideDialogAfterSeconds > 0)
            After(_hideDialogAfterSeconds, HideMasterDialog);
    }

    /// <summary>Runs in each tick between the start and the end of the step.</summary>
    public abstract void FixedUpdate();

    /// <summary>Runs once, in the tick after the step has finished.</summary>
    public virtual void OnFinish()
    {
    }

    /// <summary>Runs once, after the last step.</summary>
    public virtual void OnTutorialFinished()
    {
    }

    protected virtual void OnPlayerTriggerEnter(SceneObject other)
    {
    }

    protected virtual void OnPlayerTriggerExit(SceneObject other)
    {
    }

    protected virtual void OnPlayerTriggerStay(SceneObject other)
    {
    }

    protected void Finished()
    {
        IsFinished = true;
        CloseDialog();
    }

    /// <summary>Runs an action after some seconds, unless the match has ended by then.</summary>
    protected Tween After(float seconds, Action action) => Tween.After(seconds, action).For(Match);

    protected void Say(string key)
    {
        if (_dialog == null)
        {
            _dialog = new DialogViewController();
            Match.Screen.AttachViewController(_dialog);
        }

        _dialog.RefreshDialogText(key);
        Match.View.Lessons.Script = key;
    }

    /// <summary>Moves the text to the top, since it is about something between the player's thumbs.</summary>
    protected void SpeakFromTop() => _dialog?.StandAtTop();

    protected void CloseDialog()
    {
        IsShowingMasterDialog = false;
        if (_dialog?.ViewSceneObject.Exists() == true)
            Match.Screen.DetachViewController(_dialog, static left => left.Destroy());

        _dialog = null;
        Match.View.Lessons.Script = "";
    }

    /// <summary>Plays an effect and shakes the camera.</summary>
    protected void Strike(SceneObject? effect, SoundEvent sound, Vector3 place)
    {
        Show(effect, sound, place);
        Match.View.CameraController.Shake(SecondsToShake, ShakeStrength, delay: 0);
    }

    protected void Show(SceneObject? effect, SoundEvent sound, Vector3 place)
    {
        if (!effect.Exists())
            return;

        var shown = effect.Instantiate(place, Quaternion.Identity);
        sound.Play(shown);
        After(SecondsToFade, shown.Destroy);
    }

    /// <summary>Creates an opponent whose drops are easy to pick up, without consumables.</summary>
    protected static SceneObject InstantiateCharacter(PlayerProfile profile, Vector3 position)
    {
        var character = Factory.CreateLobbyPlayer(profile, position);
        if (character.GetComponent<DropOnDieController>() is { } drops)
        {
            drops.OnBeforeSpawnDroppable += static drop => drop.IncreaseColliderRadius(WiderReach);
            drops.RemoveDropSkill(0, SkillCategory.Consumable);
        }

        return character;
    }

    /// <summary>Spawns an item on the ground for the player.</summary>
    protected static void LayDown(SkillCategory category, SkillRarity rarity, Vector3 position)
    {
        var drop = Factory.Instantiate<DroppableController>(position, Quaternion.Identity);
        drop.SetSkillProfile(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(category).GetSkillProfile(rarity)!, DropOrigin.Death, dropOriginNetId: 0);
        drop.IncreaseColliderRadius(WiderReach);
        ServerSpawnController.SpawnObject(drop.SceneObject);
    }

    /// <summary>Spawns a med-kit nearby if the player has none and none is in reach.</summary>
    protected void OfferMedKit()
    {
        if (HasMedKit || MedKits.Any(drop => Vector3.Distance(drop.Transform.Position, Player.Transform.Position) < FarthestMedKit))
            return;

        LayDown(SkillCategory.MedKit, SkillRarity.None, PhysicsHelper.GetRandomPointInPlane(Player.Transform.Position, MedKitDistance, GameplayHelper.PlayerMask, NearestMedKit, GameCore.GameRandom, GameplayHelper.ObstacleHitMask));
    }

    private void HideMasterDialog()
    {
        // A hint may have replaced the text already.
        if (IsShowingMasterDialog)
            CloseDialog();
    }

    private void SkipTutorialIncrement()
    {
        if (++_skipTutorialCount <= TapsBeforeSkip)
            return;

        _skipTutorialCount = 0;
        OnboardingCheats.Skip(Match.SkipTutorialCallback).Forget();
    }
}
