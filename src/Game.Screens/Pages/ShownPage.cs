using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.LiveOps.Pages;

namespace Game.Screens.Pages;

/// <summary>A page with its pictures, from loading to closing.</summary>
/// <param name="origin">The server from which a page that is kept as a file was downloaded.</param>
public sealed partial class ShownPage(string address, Uri? origin = null)
{
    private const int MostPictures = 20;

    /// <summary>Seconds that the text waits for its pictures. Pictures that come later would move the text under the player's finger.</summary>
    private const double SecondsForPictures = 1;

    /// <summary>Parts of the styles that depend on the window's shape.</summary>
    private static readonly string[] ShapeMarks = ["@media", "background-image-", "vh", "vw"];

    [Dependency] private static partial IPictureDecoder? Decoder { get; }
    [Dependency] private static partial IRenderDevice? Device { get; }

    private readonly CancellationTokenSource _closing = new();
    private readonly PagePictures _pictures = new(Decoder);

    /// <summary>The pictures by name, also those that are still loading.</summary>
    private readonly Dictionary<string, Task<MovingPicture?>> _loaded = [];

    /// <summary>Lets one picture be decoded at a time.</summary>
    private readonly SemaphoreSlim _decoding = new(1);

    private string _html = "";

    public string Address => address;
    public PageSource Source { get; } = new(address, origin);

    [Bind] public ObservableList<PageCard> Cards { get; } = [];
    [Bind] public partial bool IsLoading { get; private set; } = true;

    /// <summary>The number of pictures that could not be loaded, once all of them were tried.</summary>
    public Task<int> MissingPictures { get; private set; } = Task.FromResult(0);

    /// <summary>Whether the page looks different in wide and in upright windows.</summary>
    public bool HasShapes => Array.Exists(ShapeMarks, mark => _html.Contains(mark, StringComparison.OrdinalIgnoreCase));

    public IEnumerable<PageTarget> Targets => FindTargets(Cards);

    /// <param name="screen">The window's size in units of the page.</param>
    /// <returns>False if there is no page at the address.</returns>
    /// <exception cref="OperationCanceledException">The player has closed the page.</exception>
    public async Task<bool> Load(Vector2 screen)
    {
        var html = await Source.ReadPage();
        _closing.Token.ThrowIfCancellationRequested();
        if (html == null)
        {
            IsLoading = false;
            return false;
        }

        _html = html;
        var cards = await Build(screen);
        MissingPictures = ShowPictures(FindPictures(cards));
        await Task.WhenAny(MissingPictures, GameTask.Delay(SecondsForPictures, Clock.Unscaled, _closing.Token));
        _closing.Token.ThrowIfCancellationRequested();
        IsLoading = false;

        // One card per frame, so that a long page costs no single frame much.
        foreach (var card in cards)
        {
            Cards.Add(card);
            await GameTask.NextFrame(_closing.Token);
        }

        return true;
    }

    /// <summary>Builds the page for a window of another shape. Pictures that both versions have are neither loaded nor awaited again.</summary>
    /// <returns>Null if a picture of the other version is missing.</returns>
    /// <exception cref="OperationCanceledException">The player has closed the page.</exception>
    public async Task<IReadOnlyList<PageCard>?> Rearrange(Vector2 screen)
    {
        var cards = await Build(screen);
        var pictures = FindPictures(cards);
        var known = FindPictures(Cards).Select(static picture => picture.Name).ToHashSet();
        ShowPictures(pictures).OrCanceled().Forget();
        foreach (var picture in pictures.Where(picture => !known.Contains(picture.Name)))
        {
            if (!_loaded.TryGetValue(picture.Name, out var loading) || await loading == null)
                return null;
        }

        _closing.Token.ThrowIfCancellationRequested();
        return cards;
    }

    /// <summary>Shows another version of the page, with the links as the game has changed them meanwhile.</summary>
    public void Show(IReadOnlyList<PageCard> cards)
    {
        foreach (var target in FindTargets(cards).Where(static target => target.Id.Length > 0))
        {
            if (Targets.FirstOrDefault(same => same.Id == target.Id) is { } same)
                (target.Address, target.IsEnabled) = (same.Address, same.IsEnabled);
        }

        Cards.Replace(cards);
    }

    public void Close()
    {
        _closing.Cancel();
        Cards.Clear();
        Discard().Forget();
    }

    private static IEnumerable<PageTarget> FindTargets(IEnumerable<PageCard> cards) => cards.SelectMany(static card => card.Blocks).OfType<PageTarget>();

    private static PagePicture[] FindPictures(IEnumerable<PageCard> cards) => [.. FindTargets(cards).OfType<PagePicture>()];

    private async Task<IReadOnlyList<PageCard>> Build(Vector2 screen)
    {
        var page = await Task.Run(() => DomParser.Read(_html, PageBuilder.ToPoints(screen), new PageColors()));
        _closing.Token.ThrowIfCancellationRequested();
        return PageBuilder.Build(page, isPortrait: screen.Y >= screen.X);
    }

    /// <returns>The number of missing pictures.</returns>
    private async Task<int> ShowPictures(PagePicture[] pictures)
    {
        foreach (var name in pictures.Select(static picture => picture.Name).Distinct().Take(MostPictures))
        {
            if (!_loaded.ContainsKey(name))
                _loaded.Add(name, LoadPicture(name));
        }

        await Task.WhenAll(pictures.Select(Show));
        if (Device is { } device)
        {
            await _decoding.WaitAsync(_closing.Token);
            _pictures.PrepareRest(device, _closing.Token).OrCanceled().Forget();
            _decoding.Release();
        }

        return pictures.Count(static picture => picture.Picture == null);

        async Task Show(PagePicture picture) => picture.Picture = _loaded.TryGetValue(picture.Name, out var loading) ? await loading : null;
    }

    /// <returns>Null if there is no such picture.</returns>
    private async Task<MovingPicture?> LoadPicture(string name)
    {
        if (await Source.ReadPicture(name) is not { } file)
        {
            // When the player turns the window, the server may have it.
            _loaded.Remove(name);
            return null;
        }

        await _decoding.WaitAsync(_closing.Token);
        try
        {
            var isMoving = Path.GetExtension(name) == ".gif";
            await Task.Run(() => _pictures.Decode(isMoving ? new GifConfig { Location = name, Data = file } : new ImageConfig { Location = name, Data = file }));
            if (Device is { } device)
                await _pictures.Prepare(device, _closing.Token);

            return _pictures.Find(name);
        }
        catch (InvalidDataException exception)
        {
            Log.Warning(exception.Message);
            return null;
        }
        finally
        {
            _decoding.Release();
        }
    }

    /// <summary>Frees the pictures after the present frame, which may still draw them.</summary>
    private async Task Discard()
    {
        await _decoding.WaitAsync();
        await GameTask.NextFrame();
        _pictures.Clear();
    }
}
