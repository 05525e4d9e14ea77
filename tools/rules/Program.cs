using System.Text;
using Orvane.Rules;

// rules [ASSETS]: packs the rules, and names the pictures and sounds that they still wait for.
Console.OutputEncoding = Encoding.UTF8;
var assets = args.FirstOrDefault() ?? FindAssets();
var report = new Report();
var book = RuleBook.Read(assets, report);
foreach (var error in report.Errors) Console.Error.WriteLine(error);
foreach (var warning in report.Warnings) Console.WriteLine(warning);
if (report.Errors.Count > 0) return 1;

book.Write(assets);
return 0;

static string FindAssets()
{
    for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        if (File.Exists(Path.Combine(at.FullName, "assets", "README.md"))) return Path.Combine(at.FullName, "assets");

    throw new DirectoryNotFoundException("There are no assets above the program. Name their folder.");
}
