/*
 * Checks how a player gains and uses characters: by tokens, by treats that unlock them, and by
 * skins and trophies. Every test drives CharacterRules on a fresh account and reads the result
 * back from the inventory entry of "cat". That entry can exist before the character is owned,
 * because treats are kept there, so an entry alone does not mean ownership.
 */
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.Items;
using Game.Account.Rewards;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Tests.Characters;

public sealed class CharacterTests
{
    private readonly PlayerAccount _account = new(new MetagameConfigCollection(
        new ConfigGameInfo
        {
            ConfigChars = { new ConfigCharacter { Id = "cat", UnlockAmount = 20 } },
            ConfigSticker = new ConfigSticker { DefaultStickerDeck = { "laugh" } },
            ConfigPrestige = new ConfigPrestige { Tiers = { new PrestigeTier { Title = PrestigeTitle.GrandMaster1, ScoreToUnlock = 1000 } } },
        },
        now: 100));

    /// <summary>
    /// Looks the entry up on each read, so it shows the current state, but it is usable only after
    /// something has created the entry.
    /// </summary>
    private DataCharacter Cat => CharacterRules.Find(_account, "cat")!;

    [Fact]
    public void The_first_tokens_of_a_character_bring_the_character_ready_to_play()
    {
        // Earn answers true only when it brings the character itself. The second call just adds
        // its tokens, 3 + 4 = 7.
        Assert.True(CharacterRules.Earn(_account, "cat", 3));
        Assert.False(CharacterRules.Earn(_account, "cat", 4));

        Assert.Equal((7u, true, true), (Cat.Amount, Cat.IsNew, Cat.IsUnlocked));
        Assert.Equal(["laugh"], Cat.StickerDeck);
        Assert.True(CharacterRules.HasSkin(_account, "cat", 0));
        Assert.Single(_account.Loadouts.Data.Loadouts, loadout => loadout.CharId == "cat");
    }

    [Fact]
    public void Treats_win_a_character_only_once_there_are_enough()
    {
        // 19 treats are one short of the 20 needed. Three more make 22, and unlocking spends 20,
        // which leaves 2.
        CharacterRules.EarnTreats(_account, "cat", 19);
        Assert.False(CharacterRules.Has(_account, "cat"));
        Assert.Throws<RequestException>(() => CharacterRules.Unlock(_account, "cat"));

        CharacterRules.EarnTreats(_account, "cat", 3);
        CharacterRules.Unlock(_account, "cat");

        Assert.True(CharacterRules.Has(_account, "cat"));
        Assert.Equal(2u, Cat.Treats);
        Assert.Throws<RequestException>(() => CharacterRules.Unlock(_account, "cat"));
    }

    [Fact]
    public void Whoever_wins_a_character_outright_keeps_no_place_for_it_among_the_locked()
    {
        // The treats create a locked entry. Earning the character must turn that entry into the
        // owned one, since a second entry for the same character would break the count of one
        // below.
        CharacterRules.EarnTreats(_account, "cat", 5);

        Assert.True(CharacterRules.Earn(_account, "cat", 1));

        Assert.True(CharacterRules.Has(_account, "cat"));
        Assert.Single(_account.Inventory.Data.Characters);
    }

    [Fact]
    public void Only_what_the_player_has_is_selected_and_worn()
    {
        Assert.Throws<RequestException>(() => CharacterRules.Select(_account, "cat"));

        CharacterRules.Earn(_account, "cat", 1);
        CharacterRules.Select(_account, "cat");
        Assert.Throws<RequestException>(() => CharacterRules.Wear(_account, "cat", 1));

        Assert.True(CharacterRules.EarnSkin(_account, "cat", 1));
        Assert.False(CharacterRules.EarnSkin(_account, "cat", 1));
        CharacterRules.Wear(_account, "cat", 1);

        Assert.Equal(("cat", 1u), (_account.Inventory.Data.SelectedCharId, Cat.ActiveSkin));
    }

    [Fact]
    public void A_skin_waits_for_its_character_and_is_not_sold_again()
    {
        // A skin can be earned before its character. It already counts as owned, so a further
        // reward of it is of no use, yet it cannot be worn. Once the character arrives, the skin
        // is put on and the default skin 0 joins it.
        Assert.True(CharacterRules.EarnSkin(_account, "cat", 1));
        Assert.False(RewardUtils.CanUse(_account, new Reward { Category = RewardCategory.Skin, Type = "cat", Amount = 1 }));
        Assert.Throws<RequestException>(() => CharacterRules.Wear(_account, "cat", 1));

        CharacterRules.Earn(_account, "cat", 1);
        Assert.Equal(1u, Cat.ActiveSkin);
        Assert.Equal([1u, 0u], Cat.Skins);
    }

    [Fact]
    public void Trophies_of_a_character_carry_its_title_and_never_fall_below_nothing()
    {
        CharacterRules.Earn(_account, "cat", 1);

        // 1003 trophies pass the tier's 1000. Losing 2000 stops at 0 and takes the title away,
        // while both maxima stay at 1003.
        CharacterRules.ChangeTrophies(_account, "cat", 1003);
        Assert.Equal(PrestigeTitle.GrandMaster1, Cat.PrestigeTitle);

        CharacterRules.ChangeTrophies(_account, "cat", -2000);
        Assert.Equal((0u, 1003u, 1003u, PrestigeTitle.None), (Cat.Trophies, Cat.MaxTrophies, Cat.SeasonMaxTrophies, Cat.PrestigeTitle));
    }
}
