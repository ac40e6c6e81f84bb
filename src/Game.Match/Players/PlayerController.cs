using Engine.Network;
using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Platform.Objects;
using Game.Platform.Texts;

namespace Game.Match.Players;

/// <summary>The networked root of a player's object; its network id identifies the player.</summary>
public partial class PlayerController : GameNetworkBehaviour
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>What the match knows of the player; none before the set-up. Tell the clients of changes with <see cref="RefreshProfile"/>.</summary>
    public PlayerProfile? Profile { get; private set; }

    public string? PlayerId => Profile?.PlayerId;

    public bool IsGuard => Profile?.CharacterKey.Contains("guard", StringComparison.Ordinal) == true;

    /// <summary>One of the rare guards with legendary weapons.</summary>
    public bool IsGuardUnique => IsGuard && Profile!.CharacterKey.Contains("unique", StringComparison.Ordinal);

    /// <summary>The burning edge of the arena or a volcano, which hurt like players do.</summary>
    public bool IsArenaFire =>
        Profile is { CharacterKey: var key } && (key.Contains("redzone", StringComparison.Ordinal) || key.Contains("lava", StringComparison.Ordinal));

    /// <summary>A minion or a carried child.</summary>
    public bool IsChild => ParentNetId != 0;

    [Sync] private partial ProfileDataStruct ProfileData { get; set; }

    [Sync] public partial bool IsBot { get; set; }

    /// <summary>Its name is a localization key.</summary>
    [Sync] public partial bool IsNpc { get; set; }

    /// <summary>Whose minion or child it is; 0 for a player of its own.</summary>
    [Sync] public partial uint ParentNetId { get; set; }

    /// <summary>The player's weapon carries poison, for everybody to see.</summary>
    [Sync] public partial bool HasPoisonWeaponBuff { get; set; }

    /// <summary>What the player's map shows beyond the usual.</summary>
    [Sync] public partial MiniMapModifier MiniMapModifier { get; private set; }

    [Sync] public partial AttackStatus AttackStatus { get; private set; }

    /// <summary>The special that an ability shows on the player, also for those who come later.</summary>
    [Sync] public partial SpecialProperties SpecialProperties { get; set; }

    /// <summary>On the server, gives the player a profile.</summary>
    public void SetupProfile(PlayerProfile profile)
    {
        Profile = profile;
        RefreshProfile();
    }

    /// <summary>On the server, sends the profile as it is now.</summary>
    public void RefreshProfile()
    {
        if (Profile is { } profile)
            ProfileData = profile.GetProfileData();
    }

    /// <summary>On the server, puts the player into a team.</summary>
    public void UpdateTeamId(string teamId)
    {
        if (Profile is not { } profile)
            return;

        profile.TeamId = teamId;
        RefreshProfile();
    }

    /// <summary>Lets the player go on as another animal, if he plays alone.</summary>
    /// <param name="character">None or random for the same.</param>
    /// <param name="itemKeys">Empty to keep the items.</param>
    /// <param name="itemLevels">One for each item.</param>
    [ServerCall] public partial void CmdChangePlayerCharacter(CharacterEnum character, string[] itemKeys, int[] itemLevels);

    /// <summary>The name to show; that of a character whom nobody plays is in the player's language.</summary>
    public string? GetLocalizedName() => !ClientOnly() ? null : IsNpc ? LocalizationManager.GetLocalizedString(Profile?.Name) : Profile?.Name;

    protected override void StartClientCallback() => ReadProfile();

    private void OnCmdChangePlayerCharacter(CharacterEnum character, string[] itemKeys, int[] itemLevels) =>
        GameCore.MatchReferee!.ChangeCharacter(this, character, itemKeys, itemLevels);

    private void OnProfileDataChanging(ProfileDataStruct data)
    {
        ProfileData = data;
        ReadProfile();
        if (Profile is not { } profile)
            return;

        foreach (var observer in SceneObject.Each<IPlayer>())
            observer.OnPlayerProfileChanged(profile);
    }

    private void ReadProfile()
    {
        if (!IsServer && ProfileData.Data.Length > 0)
            Profile = new PlayerProfile(ProfileData);
    }
}
