namespace Benchmarks.Match;

/// <summary>How often each of several kinds of players wins, compared with their fair share.</summary>
internal sealed class Shares
{
    /// <summary>Half the width of a 95 % confidence interval, in standard errors.</summary>
    private const double ErrorsOfInterval = 1.96;

    private readonly SortedDictionary<string, Record> _records = new(StringComparer.Ordinal);

    /// <param name="outlived">The share of the other players who died before.</param>
    public void Note(string kind, bool won, double outlived)
    {
        var record = _records.GetValueOrDefault(kind);
        _records[kind] = new Record(record.Played + 1, record.Won + (won ? 1 : 0), record.Outlived + outlived);
    }

    /// <summary>Adds the results of other matches.</summary>
    public void Add(Shares others)
    {
        foreach (var (kind, other) in others._records)
        {
            var record = _records.GetValueOrDefault(kind);
            _records[kind] = new Record(record.Played + other.Played, record.Won + other.Won, record.Outlived + other.Outlived);
        }
    }

    /// <summary>Prints the results, where 1 is the fair share. The true value lies between the last two columns in 19 of 20 cases.</summary>
    public void Print(string title)
    {
        Console.WriteLine($"{title,-24}{"played",8}{"outlives",10}{"wins/share",12}{"from",7}{"to",6}");
        foreach (var (kind, record) in _records.OrderByDescending(static each => each.Value.Won / (double)each.Value.Played))
        {
            var (share, low, high) = Measure(record);
            Console.WriteLine($"{kind,-24}{record.Played,8}{record.Outlived / record.Played,10:0 %}{share,12:0.00}{low,7:0.0}{high,6:0.0}");
        }
    }

    /// <summary>Prints how many kinds win too often or too rarely to be explained by chance.</summary>
    public void PrintOutside(double least, double most)
    {
        var outside = _records.Values.Select(Measure).Count(share => share.High < least || share.Low > most);
        Console.WriteLine(FormattableString.Invariant($"{outside} of {_records.Count} animals surely outside of {least} to {most}"));
    }

    /// <summary>Wilson's confidence interval, which is also valid for a kind that has never won.</summary>
    private (double Share, double Low, double High) Measure(Record record)
    {
        var fair = Math.Max(_records.Values.Sum(static each => each.Won), 1) / (double)_records.Values.Sum(static each => each.Played);
        var (played, rate) = ((double)record.Played, record.Won / (double)record.Played);
        var middle = (rate + ErrorsOfInterval * ErrorsOfInterval / 2 / played) / (1 + ErrorsOfInterval * ErrorsOfInterval / played);
        var half = ErrorsOfInterval / (1 + ErrorsOfInterval * ErrorsOfInterval / played) * Math.Sqrt(rate * (1 - rate) / played + ErrorsOfInterval * ErrorsOfInterval / 4 / played / played);
        return (rate / fair, Math.Max(0, middle - half) / fair, (middle + half) / fair);
    }

    private readonly record struct Record(int Played, int Won, double Outlived);
}
