using Backend.Hosting;
using Backend.Matches;
using Game.Account.Characters;
using Protos;

namespace Backend.Characters;

/// <summary>Lets players upgrade, dress and win characters, and take them into matches.</summary>
internal sealed class CharacterHandler(Visit visit) : ICharacters, IMatchPart
{
    public async Task<CharacterUpgradeAnswer> UpgradeCharacterLevel(CharacterUpgradeArgs args) =>
        UpgradeRules.Buy(visit.Account, args.Id, args.Level, visit.Now, visit.Random);

    public async Task<CharacterUpgradeAnswer> UpgradeCharacterAllLevel(CharacterUpgradeAllArgs args) =>
        UpgradeRules.BuyAll(visit.Account, args.Id, args.Level, visit.Now, visit.Random);

    public async Task<DefaultAnswer> UpdateWeaponPoints(UpdateWeaponPointsArgs args)
    {
        UpgradeRules.SpreadPoints(visit.Account, args.Id, args.WeaponUpgrades);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> UnlockCharacter(DefaultArgs charId)
    {
        CharacterRules.Unlock(visit.Account, charId.Parameter);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> ChangeCharSkin(ChangeSkinArgs args)
    {
        CharacterRules.Wear(visit.Account, args.CharId, args.SkinId);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> MarkCharNotNew(DefaultArgs charId)
    {
        CharacterRules.See(visit.Account, charId.Parameter);
        return new DefaultAnswer();
    }

    public void Enter(GetPlayerProfileAnswer profile, DataGameMode mode) => MatchProfileRules.Describe(visit.Account, profile, mode);
}
