using Engine.Ui;
using Game.Account;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Platform.Device;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Settings;

/// <param name="IsSelected">The player plays for the country.</param>
public sealed record CountryChoice(FlagData Flag, bool IsSelected);

/// <summary>Lets the player play for the country where he is now.</summary>
[Screen]
public sealed partial class ChangeLocalePopupViewController : PopupController<LocalePopupView>
{
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial MetagamePlayerClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    public ChangeLocalePopupViewController()
    {
        foreach (var continent in Continents)
            continent.IsVisible = GetCountries(continent.Type).Count > 0;

        // Of some players nobody knows where they are from.
        var own = Continents[Current.FlagContinent];
        Continents.Selected = (own.IsVisible ? own : Continents.FirstOrDefault(static continent => continent.IsVisible) ?? own).Type;
    }

    /// <summary>Those where there is something to choose.</summary>
    [Bind] public TabBar<Continent> Continents { get; } = new([.. Enum.GetValues<Continent>().Select(static continent => new Tab<Continent>(continent, $"continent_{continent}"))]);

    [Bind] public bool HasSeveralContinents => Continents.Count(static continent => continent.IsVisible) > 1;
    [Bind] public IReadOnlyList<CountryChoice> Countries => GetCountries(Continents.Selected);

    /// <summary>Waits for a last word, because the player will have to stay there for a while.</summary>
    [Bind] public partial FlagData? Chosen { get; private set; }

    [Bind] public partial bool IsWaiting { get; private set; }

    private FlagData Current => FlagConfigObject.GetFlagDataByLocale(Player.Locale);

    protected override void OnBackPressed()
    {
        if (Chosen == null || IsWaiting)
            base.OnBackPressed();
        else
            Chosen = null;
    }

    /// <summary>The player's country, and the one where his device is.</summary>
    private List<CountryChoice> GetCountries(Continent continent) =>
    [
        .. from flag in FlagConfigObject.GetFlagsByContinent(continent)
           where flag == Current || string.Equals(flag.CountryCode, Region.Id, StringComparison.OrdinalIgnoreCase)
           select new CountryChoice(flag, flag == Current),
    ];

    [Handler]
    private void Choose(CountryChoice country)
    {
        if (country.IsSelected)
            Close();
        else
            Chosen = country.Flag;
    }

    [Handler] private void Reconsider() => Chosen = null;
    [Handler] private void Confirm() => Move(Chosen!).Forget();

    private async Task Move(FlagData country)
    {
        IsWaiting = true;
        try
        {
            await Client.UpdateLocale(country.CountryCode);
            Tell("locale_changed_success", ToastMessageType.Confirmation);
        }
        catch (RequestException refusal)
        {
            Tell(refusal.Error == RequestError.PreconditionFailed ? "locale_in_cooldown_fail" : "locale_change_fail", ToastMessageType.Error);
        }
        finally
        {
            IsWaiting = false;
        }
    }

    private void Tell(string key, ToastMessageType type)
    {
        Close();
        Wireframe.ShowMessage(key, type);
    }

    [Sample] private static void Sample(PlayerAccount account) => account.Player.Data.Locale = "CN";
}
