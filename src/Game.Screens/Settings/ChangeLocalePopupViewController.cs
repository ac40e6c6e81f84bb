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

/// <param name="IsSelected">Whether this is the player's present country.</param>
public sealed record CountryChoice(FlagData Flag, bool IsSelected);

/// <summary>Lets the player switch to the country of the device's region.</summary>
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

        // The country of some players is unknown.
        var own = Continents[Current.FlagContinent];
        Continents.Selected = (own.IsVisible ? own : Continents.FirstOrDefault(static continent => continent.IsVisible) ?? own).Type;
    }

    /// <summary>The continents. Only those with a country to choose show.</summary>
    [Bind] public TabBar<Continent> Continents { get; } = new([.. Enum.GetValues<Continent>().Select(static continent => new Tab<Continent>(continent, $"continent_{continent}"))]);

    [Bind] public bool HasSeveralContinents => Continents.Count(static continent => continent.IsVisible) > 1;
    [Bind] public IReadOnlyList<CountryChoice> Countries => GetCountries(Continents.Selected);

    /// <summary>The chosen country, which the player still has to confirm: it cannot be changed again for a while.</summary>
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

    /// <summary>The player's present country, and that of the device's region, if they are on the continent.</summary>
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
