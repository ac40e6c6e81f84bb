using System.Numerics;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Assets;

namespace Game.Match.Players;

/// <summary>Gives a player of the match his animal, with his name above it, and lets it aim and shoot as he does.</summary>
[Shows<PlayerController>]
public sealed partial class PlayerRendererController : GameBehaviour, IAimWeapon, IShootable, IAbilityGraphRendererStep
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private static partial ContentAssets ContentAssets { get; }

    /// <summary>Word of an aim's end may get lost, but a player who still aims says so more often than this.</summary>
    private const float LongestAim = 1;

    /// <summary>Who has fired looks after his shot for so long.</summary>
    private const float SecondsAfterShot = 0.35f;

    private Vector2 _aim;
    private float _aimedAt;
    private float _shotAt = float.NegativeInfinity;
    private bool _isAiming;

    /// <summary>The animal, once the player's profile is known.</summary>
    public CharacterRenderer? Character { get; private set; }

    private static float Now => (float)Runtime.Current.Time.Now;

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        if (isCancelling)
            StopAimRotation();
        else
            ForceAimRotation(dir);
    }

    public void ForceAimRotation(Vector2 dir)
    {
        (_isAiming, _aim, _aimedAt) = (true, dir, Now);
        if (Character.Exists())
            Character.Aim(dir);
    }

    public void StopAimRotationImmediately() => StopAimRotation();

    public void StopAimRotation()
    {
        if (Now - _shotAt < SecondsAfterShot)
            return;

        _isAiming = false;
        if (Character.Exists())
            Character.Aim(null);
    }

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId)
    {
        // His finger has left the stick by now.
        if (Now - _aimedAt < SecondsAfterShot)
            ForceAimRotation(_aim);

        _shotAt = Now;
        if (Character.Exists())
            Character.Shoot();
    }

    public void UpdateRendererStep(int step)
    {
        if (Character.Exists())
            Character.UseSpecial(step);
    }

    protected override void AwakeCallback()
    {
        _health = GetComponent<HealthController>();
        GetComponent<PlayerController>()!.AddStartHandler(_ => ShowModel());
    }

    protected override void Update()
    {
        if (_isAiming && Now - _aimedAt > (_shotAt >= _aimedAt ? SecondsAfterShot : LongestAim))
            StopAimRotation();
    }

    private void ShowModel()
    {
        var player = GetComponent<PlayerController>()!;
        Character = CharacterRenderer.Attach(SceneObject, ModelOf(player.Profile));
        if (!Character.Exists())
            return;

        Character.IsOwn = player.IsLocalPlayer;
        Character.SetName(player.GetLocalizedName() ?? "");
        ShowHealth();
        Character.IsDown = _health.Exists() && _health.IsOnGround;
        if (_health.Exists() && _health.IsReallyDead())
            Character.SetVisible(false);
    }

    private static string ModelOf(PlayerProfile? profile)
    {
        var characters = GameCore.Config.Find<CharactersConfigObject>();
        var dressed = profile != null && characters.Exists() ? characters.GetCharacter(profile.CharacterId) : null;
        if (dressed.Exists() && dressed.Skin.Model.Exists())
            return dressed.Skin.Model.Name;

        return NpcExtension.FindNpc(profile?.CharacterKey, profile?.SkinId ?? 0)?.ToString() ?? CharacterExtension.CharIdToCharacterEnum(profile?.CharacterKey).ToString();
    }
}
