/*
 * Starts the download in the background and publishes its path through the video's FullPath,
 * unless Dispose came first. Either side can finish last, so both delete the target file.
 */
namespace Game.LiveOps.Pages;

/// <summary>The video file of a page. Downloaded while the page is already visible, and deleted with it.</summary>
internal sealed class PageFilm : IDisposable
{
    private const int MostBytes = 32 << 20;

    private readonly string _target = Path.Combine(Path.GetTempPath(), $"film-{Guid.NewGuid():N}");
    private bool _isOver;

    public static PageFilm? Fetch(VideoConfig video, PageFiles files)
    {
        if (!VideoPlayer.IsAvailable)
            return null;

        var film = new PageFilm();
        film.Load(video, files).Forget();
        return film;
    }

    public void Dispose()
    {
        // Set before the delete, so that a download still running removes its own file when it
        // ends.
        _isOver = true;
        File.Delete(_target);
    }

    private async Task Load(VideoConfig video, PageFiles files)
    {
        var file = await files.FetchFilm(video.Url ?? "", _target, MostBytes);
        if (_isOver)
            File.Delete(_target);
        else
            video.FullPath = file;
    }
}
